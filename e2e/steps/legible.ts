import { expect, type Locator } from '@playwright/test';

/** What somebody can't read or press in the area, each with the reason. */
function findObstacles(area: Locator): Promise<string[]> {
  return area.evaluate((root) => {
    // Sizes are rounded to whole pixels.
    const ROUNDING = 1;
    const find = (selector: string) =>
      [...root.querySelectorAll<HTMLElement>(selector)].filter((view) => view.checkVisibility());
    // A field's caption is hidden from screen readers, which get it as the field's name.
    const isSpoken = (view: HTMLElement) => !view.closest('[aria-hidden="true"]');
    const read = (view: HTMLElement) =>
      view.ariaLabel || (view instanceof HTMLInputElement ? view.value : view.textContent);
    const texts = find('[dir="auto"]').filter((view) => read(view));
    const controls = find('[role="button"], [role="radio"], [role="checkbox"], [role="switch"], [role="tab"]').filter(
      isSpoken,
    );

    const measureText = (view: HTMLElement) => {
      const content = document.createRange();
      content.selectNodeContents(view);
      return content.getBoundingClientRect();
    };
    /** A text without the empty rest of its lines; a control with what it draws beyond its own box. */
    const measure = (view: HTMLElement) => {
      if (view.dir && view.firstChild) return measureText(view);
      const isInFlow = (part: Element) => getComputedStyle(part).position !== 'absolute';
      const parts = [view, ...[...view.querySelectorAll('*')].filter(isInFlow)].map((part) =>
        part.getBoundingClientRect(),
      );
      return {
        left: Math.min(...parts.map(({ left }) => left)),
        top: Math.min(...parts.map(({ top }) => top)),
        right: Math.max(...parts.map(({ right }) => right)),
        bottom: Math.max(...parts.map(({ bottom }) => bottom)),
      };
    };
    const isCut = (view: HTMLElement) => {
      if (view.offsetHeight > (view.parentElement?.offsetHeight ?? 0) + ROUNDING) return true;
      if (getComputedStyle(view).overflow === 'visible') return false;
      return view.scrollHeight > view.clientHeight + ROUNDING || view.scrollWidth > view.clientWidth + ROUNDING;
    };
    const reachesOut = (view: HTMLElement) => {
      let { left, right } = measure(view);
      for (let box = view.parentElement; box; box = box.parentElement) {
        // A click may have scrolled it a little, by the margins that controls have for the finger.
        left += box.scrollLeft;
        right += box.scrollLeft;
        const edges = box.getBoundingClientRect();
        const clips = getComputedStyle(box).overflowX !== 'visible';
        if (clips && (left < edges.left - ROUNDING || right > edges.right + ROUNDING)) return true;
      }
      return left < 0 || right > innerWidth;
    };
    const breaksWord = (view: HTMLElement) => {
      const walker = document.createTreeWalker(view, NodeFilter.SHOW_TEXT);
      while (walker.nextNode()) {
        const { currentNode } = walker;
        for (const { 0: word, index } of currentNode.nodeValue?.matchAll(/[\p{L}\p{N}]+/gu) ?? []) {
          const range = document.createRange();
          range.setStart(currentNode, index);
          range.setEnd(currentNode, index + word.length);
          const pieces = [...range.getClientRects()];
          const width = pieces.reduce((sum, piece) => sum + piece.width, 0);
          if (range.getBoundingClientRect().height > 1.5 * (pieces[0]?.height ?? 0) && width < innerWidth) return true;
        }
      }
      return false;
    };
    const overlaps = (control: HTMLElement, other: HTMLElement) => {
      if (control.contains(other) || other.contains(control)) return false;
      const [one, two] = [measure(control), measure(other)];
      const width = Math.min(one.right, two.right) - Math.max(one.left, two.left);
      return width > ROUNDING && Math.min(one.bottom, two.bottom) - Math.max(one.top, two.top) > ROUNDING;
    };

    return [
      ...texts.filter(isCut).map((text) => `cut: ${read(text)}`),
      ...texts.filter(breaksWord).map((text) => `broken within a word: ${read(text)}`),
      ...[...texts, ...controls].filter(reachesOut).map((view) => `beyond the edge: ${read(view)}`),
      ...controls.flatMap((control) =>
        [...texts.filter(isSpoken), ...controls]
          .filter((other) => overlaps(control, other))
          .map((other) => `one over the other: ${read(control)}, ${read(other)}`),
      ),
    ];
  });
}

/** Every text in the area is whole, and every control is within the screen and apart from the others. */
export async function expectLegible(area: Locator): Promise<void> {
  await expect.poll(() => findObstacles(area)).toEqual([]);
}
