import type { ReactNode } from 'react';
import { View } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import type { IconName } from '#/core/icons/icon-map';
import { getComponentTestID } from '#/core/utils/test-id';
import { toNumber } from '#/core/utils/values';
import type { Style, StyleValue } from '#/framework/theme/style';
import type { Caption } from '#/ui/fields/field/caption';
import { Field } from '#/ui/fields/field/field';
import type { FieldProps } from '#/ui/fields/field/field-props';
import { Touchable } from '#/ui/toolkit/buttons/touchable/touchable';
import { SlidingKnob } from './sliding-knob';
import { switchFieldStyles } from './switch-styles';

const CHANGE_DELAY = 150;

/** Travels through the drawing steps; a derived switch may change it on the way. */
export interface SwitchRecord {
  theme: string;
  checked: boolean;
  flags: string[];
  caption?: Caption;
  /** False leaves the track out. */
  renderKnob?: boolean;
  /** False leaves the caption out. */
  renderCaption?: boolean;
}

export interface KnobRecord extends SwitchRecord {
  knobStyle: Style;
  checkedIcon: IconName;
  uncheckedIcon: IconName;
  extraIconStyle: StyleValue;
}

export interface SwitchCaptionRecord extends SwitchRecord {
  captionStyle: Style;
}

/** The themes are "default", "small" and "available". */
export interface SwitchFieldProps extends FieldProps<boolean> {
  /** The name of its changes in analytics. */
  eventID?: string;
  /** What screen readers call a switch without a caption. */
  tooltip?: string;
  backgroundCheckedStyle?: StyleValue;
  backgroundUncheckedStyle?: StyleValue;
  /** The plain knob shows no icon: these four are handed to `renderKnob`. */
  checkedIcon?: IconName;
  uncheckedIcon?: IconName;
  iconCheckedStyle?: StyleValue;
  iconUncheckedStyle?: StyleValue;
  renderKnob?(record: KnobRecord): ReactNode;
  renderCaption?(record: SwitchCaptionRecord): ReactNode;
}

/** An on/off switch. Each drawing step with an underscore prepares the record for the step without one. */
export const SwitchField = componentFactory(
  'SwitchField',
  ({ Parent }) =>
    class SwitchField extends Parent {
      declare readonly props: SwitchFieldProps;
      override styleSheet = switchFieldStyles;

      override canReceiveFocus(): boolean {
        return false;
      }

      /** Its page may act on a switch at once, and would do so again. */
      override isRemembered(): boolean {
        return false;
      }

      isChecked(): boolean {
        return Boolean(this.value());
      }

      onPress(): void {
        if (this.isLocked()) return;
        const checked = !this.isChecked();
        this.pending(() => this.value(checked, { userInitiated: true }), CHANGE_DELAY, 'change');
      }

      override onChange(value: unknown, event?: unknown): unknown {
        this.triggerAnalyticsEvent({ action: 'changed', actionTarget: this.props.eventID, targetType: 'switch' });
        return super.onChange(value, event);
      }

      getKnobSize({ theme }: SwitchRecord): number {
        return this.styleProp(theme === 'small' ? 'SMALL_KNOB_SIZE' : 'DEFAULT_KNOB_SIZE');
      }

      getPartStyle({ theme, flags }: SwitchRecord, part: string): Style {
        return this.style(this.generateStyleNames(theme, part, flags));
      }

      renderKnob({ knobStyle }: KnobRecord): ReactNode {
        return <View style={knobStyle} />;
      }

      _renderKnob(record: SwitchRecord): ReactNode {
        const { checkedIcon = 'check', uncheckedIcon = 'close', iconCheckedStyle, iconUncheckedStyle } = this.props;
        const size = this.getKnobSize(record);
        const knobStyle = { width: size, height: size, borderRadius: size / 2, ...this.getPartStyle(record, 'knob') };
        const extraIconStyle = record.checked ? iconCheckedStyle : iconUncheckedStyle;
        const knob = { ...record, knobStyle, checkedIcon, uncheckedIcon, extraIconStyle };
        return this.props.renderKnob ? this.props.renderKnob(knob) : this.renderKnob(knob);
      }

      renderKnobContainer(record: SwitchRecord & { trackStyle: Style }): ReactNode {
        const { checked, trackStyle } = record;
        return (
          <Touchable
            role="switch"
            aria-label={this.getCaptionText() ?? this.props.tooltip}
            aria-checked={checked}
            testID={getComponentTestID('checkbox', this.props)}
            disabled={this.isLocked()}
            hitSlop={this.styleProp('DEFAULT_HIT_SLOP')}
            style={trackStyle}
            onPress={this.onPress}
          >
            <SlidingKnob offset={checked ? toNumber(trackStyle.width) - this.getKnobSize(record) : 0}>
              {this._renderKnob(record)}
            </SlidingKnob>
          </Touchable>
        );
      }

      _renderKnobContainer(record: SwitchRecord): ReactNode {
        const extra = record.checked ? this.props.backgroundCheckedStyle : this.props.backgroundUncheckedStyle;
        const trackStyle = this.style(this.getPartStyle(record, 'track'), extra);
        return this.renderKnobContainer({ ...record, trackStyle });
      }

      renderCaption(record: SwitchCaptionRecord): ReactNode {
        const caption = this.getCaption({ caption: record.caption, style: record.captionStyle });
        return caption ? <View style={this.getPartStyle(record, 'captionContainer')}>{caption}</View> : null;
      }

      _renderCaption(record: SwitchRecord): ReactNode {
        const caption = record.caption ?? this.props.caption;
        const full = { ...record, caption, captionStyle: this.getPartStyle(record, 'caption') };
        return this.props.renderCaption ? this.props.renderCaption(full) : this.renderCaption(full);
      }

      renderContent(record: SwitchRecord): ReactNode {
        return (
          <View style={this.style('content', this.getParentForm() && 'contentInForm', this.props.inputWrapperStyle)}>
            {record.renderKnob !== false && this._renderKnobContainer(record)}
            {record.renderCaption !== false && this._renderCaption(record)}
          </View>
        );
      }

      _renderContent(given: Partial<SwitchRecord> = {}): ReactNode {
        const checked = this.isChecked();
        const flags = [...(checked ? ['checked'] : []), ...this.getComponentFlagsAsArray()];
        return this.renderContent({ theme: this.props.theme || 'default', checked, flags, ...given });
      }

      override render(): ReactNode {
        return super.render(this._renderContent());
      }
    },
  Field,
);
