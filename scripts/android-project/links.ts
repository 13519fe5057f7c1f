import { type ConfigPlugin, withMainActivity } from 'expo/config-plugins';
import { replaceIn } from './edit';

/**
 * Android brings an ended app back with the link that once opened it, and that was followed long ago. A new link that
 * wakes an ended app comes before any script listens, so the activity keeps it until the script asks.
 */
const FOLLOWING = `override fun onNewIntent(intent: android.content.Intent) {
    setIntent(intent)
    super.onNewIntent(intent)
  }

  $&
    val isFromHistory = (intent.flags and android.content.Intent.FLAG_ACTIVITY_LAUNCHED_FROM_HISTORY) != 0
    if (savedInstanceState != null || isFromHistory) intent.data = null`;

/** Every link is followed when it is opened, and only then. */
export const withLinksFollowedOnce: ConfigPlugin = (config) =>
  withMainActivity(config, (mod) => {
    const onCreate = /override fun onCreate\(savedInstanceState: Bundle\?\) \{/;
    mod.modResults.contents = replaceIn(mod.modResults.contents, onCreate, FOLLOWING);
    return mod;
  });
