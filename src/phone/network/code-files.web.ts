import { failUnlessLeft } from './cut-off';

const TIME_LIMIT = 60_000;

/** The bundler's loader takes a Wi-Fi's welcome page for the file, and would never ask for it again. */
function forgetDownloads(): void {
  const { buildAsyncRequire } = require('expo/src/async-require/buildAsyncRequire');
  Object.assign(globalThis, { __loadBundleAsync: buildAsyncRequire() });
}

/** Waits a minute at most for an `import()`. After a failure the next one asks for its file again. */
export async function awaitCodeFile<Code>(download: Promise<Code>): Promise<Code> {
  try {
    return await new Promise<Code>((resolve, reject) => {
      const timer = setTimeout(() => reject(new Error('The download took too long')), TIME_LIMIT);
      failUnlessLeft(download)
        .finally(() => clearTimeout(timer))
        .then(resolve, reject);
    });
  } catch (failure) {
    forgetDownloads();
    throw failure;
  }
}
