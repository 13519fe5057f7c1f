const { createHash } = require('node:crypto');
const { getDefaultConfig } = require('expo/metro-config');

const config = getDefaultConfig(__dirname);

// Settings are written into the code as it is compiled: one build must never take another's from the cache.
const settings = Object.entries(process.env).filter(([name]) => /^EXPO_PUBLIC_(?!PROJECT_ROOT)/.test(name));
config.cacheVersion = createHash('sha256').update(settings.map(String).sort().join('\n')).digest('hex');

// Test builds come and go there while the development server watches.
config.resolver.blockList = [config.resolver.blockList, /[\\/]\.build[\\/]run-/].flat();

// A module is evaluated when one of its names is first used, so the start pays only for what the first page needs.
// Only a bare `import './file'` is sure to run. Phones take React Native's own way with imports. A browser compiles
// as it goes, and is spared a getter for each export; there an exported variable must never be assigned again.
process.env.EXPO_UNSTABLE_LIVE_BINDINGS = 'false';
config.transformer.getTransformOptions = async (_entries, { platform }) => ({
  transform: { inlineRequires: true, experimentalImportSupport: platform === 'web' },
});

// The browser's `Animated` wraps both kinds of list. Nothing here animates one, and the first download is spared them.
config.resolver.resolveRequest = (context, name, platform) =>
  platform === 'web' && /\/Animated(Flat|Section)List$/.test(name)
    ? { type: 'empty' }
    : context.resolveRequest(context, name, platform);

module.exports = config;
