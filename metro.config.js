const { createHash } = require('node:crypto');
const { getDefaultConfig } = require('expo/metro-config');

const config = getDefaultConfig(__dirname);

// Settings are written into the code as it is compiled: one build must never take another's from the cache.
const settings = Object.entries(process.env).filter(([name]) => /^EXPO_PUBLIC_(?!PROJECT_ROOT)/.test(name));
config.cacheVersion = createHash('sha256').update(settings.map(String).sort().join('\n')).digest('hex');

// Test builds come and go there while the development server watches.
config.resolver.blockList = [config.resolver.blockList, /[\\/]\.build[\\/]run-/].flat();

module.exports = config;
