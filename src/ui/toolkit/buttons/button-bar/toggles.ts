import type { ButtonBarButton, ButtonPlace } from './button-bar-props';

/** From each group, and each button without one, to the index that is toggled there. */
export type ToggledStates = Readonly<Record<string, number | null>>;

function getScope({ button, buttonIndex }: ButtonPlace): string {
  return button.group ? `group.${button.group}` : `nogroup.${buttonIndex}`;
}

export function isToggled(states: ToggledStates, place: ButtonPlace): boolean {
  return states[getScope(place)] === place.buttonIndex;
}

/** The toggles that a list starts with. Within a group the last toggleable button has the last word. */
export function getStartingToggles(buttons: readonly ButtonBarButton[]): ToggledStates {
  const places = buttons.map((button, buttonIndex) => ({ button, buttonIndex }));
  const states: Record<string, number | null> = {};
  for (const place of places) {
    const { group, toggleable } = place.button;
    const scope = getScope(place);
    const opensGroup = Boolean(group) && !(scope in states);
    if (!opensGroup && !toggleable) continue;

    const marked = opensGroup ? places.find(({ button }) => button.group === group && button.toggled) : undefined;
    const { button, buttonIndex } = marked ?? place;
    states[scope] = button.toggleable && button.toggled === false ? null : buttonIndex;
  }
  return states;
}

export function getTogglesAfterPress(states: ToggledStates, place: ButtonPlace): ToggledStates {
  const { group, toggleable, toggled } = place.button;
  if (!(group || toggleable) || toggled != null) return states;
  return { ...states, [getScope(place)]: toggleable && isToggled(states, place) ? null : place.buttonIndex };
}
