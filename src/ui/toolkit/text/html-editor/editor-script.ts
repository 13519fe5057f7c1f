/**
 * What runs in the editor's page after the editor itself. All HTML enters through `clean`: what was stored, pasted or
 * typed as source. The content is posted after every change, since the app can't ask for it.
 */
export const EDITOR_SCRIPT = `(function () {
var area = findElement('content');
var source = findElement('source');
var linkBar = findElement('linkBar');
var linkInput = findElement('linkInput');
var styles = findElement('blockStyle');
var colorBar = findElement('colorBar');
var applyColor;

var RULES = {
  USE_PROFILES: { html: true },
  FORBID_TAGS: ['style', 'form', 'input', 'button', 'textarea', 'select', 'option', 'dialog', 'audio', 'video'],
  FORBID_ATTR: ['id', 'name', 'contenteditable', 'tabindex', 'accesskey', 'popover'],
  ALLOW_DATA_ATTR: false,
  ALLOWED_URI_REGEXP: /^(https?|mailto|tel):/i,
  RETURN_DOM_FRAGMENT: true
};
DOMPurify.addHook('afterSanitizeAttributes', function (node) {
  if (node.style && node.style.position) node.style.position = '';
});
function clean(html) { return document.importNode(DOMPurify.sanitize(html, RULES), true); }
function toHTML(fragment) {
  var box = document.createElement('div');
  box.appendChild(fragment);
  return box.innerHTML;
}

var editor = new Squire(area, { blockTag: 'P', sanitizeToDOMFragment: clean, didError: function () {} });
function read() {
  if (!source.hidden) return toHTML(clean(source.value));
  return area.textContent.trim() || area.querySelector('img') ? editor.getHTML() : '';
}
function post() { postToApp(JSON.stringify({ html: read() })); }

function toggle(name, add, remove) { return function () { editor.hasFormat(name) ? remove() : add(); }; }
function isInList(kind) { return new RegExp('(^|>)' + kind + '(?![a-z])', 'i').test(editor.getPath()); }
function toggleSource() {
  var shows = source.hidden;
  if (shows) source.value = read();
  else editor.setHTML(source.value);
  source.hidden = !shows;
  area.hidden = shows;
  document.body.classList.toggle('showsSource', shows);
  post();
}
function showLinkBar(shows) {
  linkBar.hidden = !shows;
  if (shows) linkInput.focus();
  else editor.focus();
}
function applyLink() {
  var address = linkInput.value.trim();
  if (address && !/^[a-z][a-z0-9+.-]*:/i.test(address)) address = 'https://' + address;
  if (/^https?:/i.test(address)) editor.makeLink(address);
  else if (!address) editor.removeLink();
  linkInput.value = '';
  showLinkBar(false);
}
// Phones have no colour chooser that a web page can count on.
function showColors(apply) {
  colorBar.hidden = !colorBar.hidden && applyColor === apply;
  applyColor = apply;
}
function setTextColor(color) { editor.setTextColor(color); }
function setBackgroundColor(color) { editor.setHighlightColor(color); }
function setBlockStyle(tag) {
  editor.modifyBlocks(function (fragment) {
    Array.from(fragment.children).forEach(function (block) {
      if (!/^(P|DIV|H[1-6])$/.test(block.nodeName)) return;
      var changed = document.createElement(tag);
      changed.style.cssText = block.style.cssText;
      while (block.firstChild) changed.appendChild(block.firstChild);
      block.replaceWith(changed);
    });
    return fragment;
  });
  editor.focus();
}

var commands = {
  bold: toggle('B', function () { editor.bold(); }, function () { editor.removeBold(); }),
  italic: toggle('I', function () { editor.italic(); }, function () { editor.removeItalic(); }),
  textColor: function () { showColors(setTextColor); },
  backgroundColor: function () { showColors(setBackgroundColor); },
  link: function () { showLinkBar(linkBar.hidden); },
  applyLink: applyLink,
  alignLeft: function () { editor.setTextAlignment('left'); },
  alignCenter: function () { editor.setTextAlignment('center'); },
  numberedList: function () { isInList('OL') ? editor.removeList() : editor.makeOrderedList(); },
  bulletedList: function () { isInList('UL') ? editor.removeList() : editor.makeUnorderedList(); },
  outdent: function () { isInList('[OU]L') ? editor.decreaseListLevel() : editor.decreaseQuoteLevel(); },
  indent: function () { isInList('[OU]L') ? editor.increaseListLevel() : editor.increaseQuoteLevel(); },
  source: toggleSource
};
document.querySelectorAll('button').forEach(function (button) {
  // A press must not take the selection away from the text.
  button.addEventListener('mousedown', function (event) { event.preventDefault(); });
  button.addEventListener('click', function () {
    if (button.dataset.command) return commands[button.dataset.command]();
    applyColor(button.value || null);
    colorBar.hidden = true;
  });
});
styles.addEventListener('change', function () { setBlockStyle(styles.value); });
linkInput.addEventListener('keydown', function (event) {
  if (event.key === 'Enter') { event.preventDefault(); applyLink(); }
});
function showState() {
  document.querySelector('[data-command=bold]').setAttribute('aria-pressed', editor.hasFormat('B'));
  document.querySelector('[data-command=italic]').setAttribute('aria-pressed', editor.hasFormat('I'));
  var heading = /(?:^|>)(H[123])(?![a-z0-9])/i.exec(editor.getPath());
  styles.value = heading ? heading[1].toUpperCase() : 'P';
}
editor.addEventListener('pathChange', showState);
editor.addEventListener('select', showState);
editor.addEventListener('input', post);
source.addEventListener('input', post);

editor.setHTML(source.value);
// The app shows the editor, and takes its text, only once this has come.
function announce() {
  try { post(); } catch (error) { setTimeout(announce, 50); }
}
announce();
})();`;
