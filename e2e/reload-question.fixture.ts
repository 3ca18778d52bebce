import type { Page } from '@playwright/test';

/**
 * A page that outlives its service asks whether to reload, once it misses a script. Nobody can send it elsewhere while it
 * asks, so the next test would wait for ever. It takes the answer "no", as from a dialog that no test listens for.
 */
export function answerReloadQuestion(page: Page): Promise<unknown> {
  return page.addInitScript(() => {
    const ask = window.confirm.bind(window);
    window.confirm = (question = '') => !question.includes('reload the page') && ask(question);
  });
}
