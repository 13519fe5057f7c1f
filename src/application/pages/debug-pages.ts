import '#/devtools/debug-page/debug-page';
