import { ombrixStyleFactory } from '#/core/theme/style-factory';

export const pagerStyles = ombrixStyleFactory(() => ({
  container: { flex: 1, overflow: 'hidden' },
  northContainer: { flexDirection: 'column' },
  southContainer: { flexDirection: 'column' },
  westContainer: { flexDirection: 'row' },
  eastContainer: { flexDirection: 'row' },
  pageContainer: { flex: 1, overflow: 'hidden' },
  pageHeader: { flexGrow: 0 },
}));
