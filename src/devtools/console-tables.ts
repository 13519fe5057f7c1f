/// <reference types="expo/types/metro-require" />
import { Image, ScrollView, TouchableHighlight, TouchableOpacity, TouchableWithoutFeedback } from 'react-native';
import { AppActions } from '#/application/app-actions';
import { emptySheet } from '#/framework/theme/style-sheet';
import { DataSource } from '#/ui/toolkit/lists/data-source/data-source';
import { SHEET_ALIASES } from './sheet-aliases';

type Table = Record<string, unknown>;

// The bundler lists the modules. It reads the pattern as it stands here, so it can't be put together elsewhere.
const modules = require.context(
  '..',
  true,
  /^\.\/(component|features|ui|wide-screen)\/(?!.*(-page|\.test)\.).+\.tsx?$/,
);
const exported: Table = Object.assign({ emptySheet }, ...modules.keys().map((file) => modules(file)));

function pick(table: Table, fits: (name: string, value: unknown) => boolean): Table {
  return Object.fromEntries(Object.entries(table).filter(([name, value]) => fits(name, value)));
}

const isMixin = (value: unknown) => typeof value === 'function' && 'isMixin' in value;
const isModal = (name: string) => /modal(Styles)?$/i.test(name);

/** Neither constants nor helper functions. */
const drawn = pick(exported, (name, value) => /^[A-Z]\w*[a-z]|(Formatter|Styles)$/.test(name) && !isMixin(value));
for (const [alias, name] of Object.entries(SHEET_ALIASES)) drawn[alias] = exported[name];

/** Every field and its style sheet by name. */
const Fields = pick(drawn, (name) => /field(Styles)?$/i.test(name));

/** Every component, the fields among them, and the plain views of React Native. */
export const Components: Table = {
  ...pick(drawn, (name) => !isModal(name)),
  Fields,
  Image,
  ScrollView,
  TouchableHighlight,
  TouchableOpacity,
  TouchableWithoutFeedback,
};

export const Modals = pick(drawn, isModal);

/** `DataSource` is generic, and so a function that makes the mixin. */
export const Mixins: Table = { ...pick(exported, (_name, value) => isMixin(value)), AppActions, DataSource };
