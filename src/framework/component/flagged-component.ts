import { Component } from './component';
import type { Values } from './types';

const FLAGS = ['focussed', 'hovered', 'pressed', 'selected', 'expanded', 'viewOnly', 'error', 'disabled'] as const;

export type ComponentFlag = (typeof FLAGS)[number];
export type ComponentFlags = { [Flag in ComponentFlag]?: boolean };

/** Flags are the yes-or-no conditions that choose a component's look. Each follows the property of its name. */
export class FlaggedComponent extends Component {
  override onPropsUpdated(props: this['props'], previous: Partial<this['props']>, _initial: boolean): void {
    for (const flag of FLAGS) {
      // Only a changed property counts, or each redraw of the parent would undo what the component set itself.
      const isSet = Boolean((props as Values)[flag]);
      if (isSet !== Boolean((previous as Values)[flag])) this.setComponentFlagsFromObject({ [flag]: isSet });
    }
  }

  getComponentFlagsAsObject(): ComponentFlags {
    return this._runtime.state._componentFlags ?? {};
  }

  /** The flags that are set, weakest look first. */
  getComponentFlagsAsArray(): ComponentFlag[] {
    const flags = this.getComponentFlagsAsObject();
    return FLAGS.filter((flag) => flags[flag]);
  }

  setComponentFlagsFromObject(changes: ComponentFlags): void {
    const flags = { ...this.getComponentFlagsAsObject(), ...changes };
    const set = FLAGS.filter((flag) => flags[flag]);
    if (set.join() === this.getComponentFlagsAsArray().join()) return;
    this._runtime.mergeState({ _componentFlags: Object.fromEntries(set.map((flag) => [flag, true])) });
    this.forceUpdate();
  }

  isComponentFlag(flag: ComponentFlag): boolean {
    return this.getComponentFlagsAsObject()[flag] === true;
  }

  isFlagFocussed(): boolean {
    return this.isComponentFlag('focussed');
  }

  isFlagDisabled(): boolean {
    return this.isComponentFlag('disabled');
  }
}
