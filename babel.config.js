// Components type their properties with `declare` fields, which the preset alone refuses.
const typescript = (isTSX) => ({
  test: (file) => Boolean(file?.endsWith(isTSX ? '.tsx' : '.ts')),
  plugins: [['@babel/plugin-transform-typescript', { isTSX, allowDeclareFields: true, allowNamespaces: true }]],
});

module.exports = (api) => {
  api.cache(true);
  return { presets: ['babel-preset-expo'], overrides: [typescript(false), typescript(true)] };
};
