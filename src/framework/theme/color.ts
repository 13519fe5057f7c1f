import { processColor } from 'react-native';
import { clamp } from '#/framework/clamp';

/** Hue in degrees, saturation and lightness in per cent. */
export interface HSL {
  h: number;
  s: number;
  l: number;
}

/** A colour record, or any colour text that a style accepts. */
export type ColorInput = HSL | string;

const toHex = (channel: number) => channel.toString(16).padStart(2, '0');

function toLinear(channel: number) {
  const share = channel / 255;
  return share <= 0.04045 ? share / 12.92 : ((share + 0.055) / 1.055) ** 2.4;
}

/** An immutable colour: channels from 0 to 255, opacity from 0 to 1. */
export class Color {
  private constructor(
    readonly red: number,
    readonly green: number,
    readonly blue: number,
    readonly opacity: number,
  ) {}

  /** Nothing for a value that is no colour. */
  static parse(value: unknown): Color | undefined {
    const record = value as HSL | null | undefined;
    const text = typeof value === 'string' ? value.trim() : `hsl(${record?.h}, ${record?.s}%, ${record?.l}%)`;
    const argb = processColor(text.toLowerCase());
    if (typeof argb !== 'number') return undefined;
    return new Color((argb >>> 16) & 255, (argb >>> 8) & 255, argb & 255, (argb >>> 24) / 255);
  }

  /** Black for a value that is no colour: practices write colours too, and a typo must not stop a screen. */
  static from(value: ColorInput): Color {
    return Color.parse(value) ?? new Color(0, 0, 0, 1);
  }

  withOpacity(opacity: number): Color {
    return new Color(this.red, this.green, this.blue, clamp(opacity));
  }

  /** What is seen where this colour lies on the ground. */
  over(ground: Color): Color {
    const opacity = this.opacity + ground.opacity * (1 - this.opacity);
    const share = opacity && this.opacity / opacity;
    const mix = (top: number, below: number) => Math.round(top * share + below * (1 - share));
    return new Color(mix(this.red, ground.red), mix(this.green, ground.green), mix(this.blue, ground.blue), opacity);
  }

  /** The WCAG contrast ratio of two opaque colours, from 1 to 21. */
  contrastWith(other: Color): number {
    const ratio = (this.luminance() + 0.05) / (other.luminance() + 0.05);
    return Math.max(ratio, 1 / ratio);
  }

  toString(): string {
    if (this.opacity >= 1) return `#${toHex(this.red)}${toHex(this.green)}${toHex(this.blue)}`;
    return `rgba(${this.red},${this.green},${this.blue},${Number(this.opacity.toFixed(3))})`;
  }

  private luminance(): number {
    return 0.2126 * toLinear(this.red) + 0.7152 * toLinear(this.green) + 0.0722 * toLinear(this.blue);
  }
}
