import { mixinFactory } from '#/component/component-factory';
import type { ResolveArgs } from '#/component/store-binding';
import type { TooltipProps } from './tooltip/tooltip';

/** The properties of one tooltip. */
export type TooltipEntry = TooltipProps;

/** Keeps the open tooltips, at most one for each anchor and id. The host draws a `Tooltip` for each. */
export const TooltipStackHandler = mixinFactory(
  'TooltipStackHandler',
  ({ Parent }) =>
    class TooltipStackHandler extends Parent {
      override resolveState(args: ResolveArgs) {
        return { ...super.resolveState(args), ...this.getState<{ _tooltips: TooltipEntry[] }>({ _tooltips: [] }) };
      }

      getTooltips(): TooltipEntry[] {
        return this.getState('_tooltips', []);
      }

      /** Takes the place of the entry with the same anchor or id, if there is one. */
      pushTooltip(entry: TooltipEntry): void {
        const tooltips = this.getTooltips();
        const replaced = tooltips.find(({ anchor, id }) => anchor === entry.anchor || id === entry.id);
        this.setState({
          _tooltips: replaced ? tooltips.map((held) => (held === replaced ? entry : held)) : [...tooltips, entry],
        });
      }

      popTooltip({ anchor }: Pick<TooltipEntry, 'anchor'>): void {
        const tooltips = this.getTooltips();
        const gone = tooltips.find((entry) => entry.anchor === anchor);
        if (gone) this.setState({ _tooltips: tooltips.filter((entry) => entry !== gone) });
      }

      popAllTooltips(): void {
        this.setState({ _tooltips: [] });
      }

      isTooltipActive(): boolean {
        return this.getTooltips().length > 0;
      }
    },
);
