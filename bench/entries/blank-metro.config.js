// The blank app is bundled as Expo bundles it, with none of this project's settings.
module.exports = require('expo/metro-config').getDefaultConfig(process.cwd());
