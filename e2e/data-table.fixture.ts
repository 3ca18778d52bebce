import { expect, type Locator, type Page, type Response } from '@playwright/test';

/** The table on screen, as a user handles it. Also for benchmarks. */
export class DataTable {
  readonly page: Page;
  readonly grid: Locator;
  readonly rows: Locator;
  /** The footer's "1 - 100 of 100+". */
  readonly range: Locator;

  constructor(page: Page) {
    this.page = page;
    this.grid = page.getByRole('grid');
    this.rows = page.locator('app-grid-row');
    this.range = page.getByRole('status', { name: 'Rows shown' });
  }

  header(key: string): Locator {
    return this.grid.locator(`[role=columnheader][data-column="${key}"]`);
  }

  cell(rowIndex: number, key: string): Locator {
    return this.rows.nth(rowIndex).locator(`[data-column="${key}"]`);
  }

  /** Until then the table shows a preview, and is loaded again when the import ends. */
  async waitForWholeFile(): Promise<void> {
    await expect(this.page.locator('app-local-vcf-status-bar')).toContainText('Loaded', { timeout: 120_000 });
    await expect(this.grid).toHaveAttribute('aria-busy', 'false');
    await expect(this.rows.first()).toBeVisible();
  }

  /** Scrolls down the page and gives the raw values of the columns in view, by key. */
  readPage(): Promise<Record<string, string>[]> {
    return this.grid.evaluate(async (grid) => {
      const rows = new Map<string | null, Record<string, string>>();
      for (let top = 0; top < grid.scrollHeight; top += grid.clientHeight) {
        grid.scrollTop = top;
        for (let frame = 0; frame < 2; frame++) await new Promise(requestAnimationFrame);
        // The next scroll needs a task of its own: Chromium can wait for ever when a frame's own callback scrolls.
        await new Promise((resolve) => setTimeout(resolve));
        for (const row of grid.querySelectorAll('app-grid-row')) {
          const cells = [...row.querySelectorAll<HTMLElement>('[data-column]')];
          rows.set(
            row.getAttribute('data-row'),
            Object.fromEntries(cells.map((cell) => [cell.dataset['column'], cell.title])),
          );
        }
      }
      grid.scrollTop = 0;
      return [...rows.values()];
    });
  }

  /** Does something that asks for rows, and waits until they are shown. */
  async reloadedBy(action: () => Promise<unknown>): Promise<Response> {
    const answer = this.page.waitForResponse(
      (response) => response.url().includes('/records/search') && response.request().method() === 'POST',
    );
    await action();
    await (await answer).finished();
    await expect(this.grid).toHaveAttribute('aria-busy', 'false');
    return answer;
  }

  nextPage(): Promise<Response> {
    return this.reloadedBy(() => this.page.getByRole('button', { name: 'Next page' }).click());
  }

  choosePageSize(size: number): Promise<Response> {
    return this.reloadedBy(() => this.page.getByLabel('Rows per page:').selectOption(String(size)));
  }

  async chooseFromHeader(key: string, entry: string): Promise<void> {
    await this.header(key).hover();
    await this.header(key).getByRole('button', { name: 'Column menu' }).click();
    await this.page.getByRole('menuitem', { name: entry }).click();
  }

  /** Resolves once the cells of the new position are drawn. */
  async scrollTo(position: ScrollToOptions): Promise<void> {
    await this.grid.evaluate(async (grid, to) => {
      grid.scrollTo(to);
      for (let frame = 0; frame < 2; frame++) await new Promise(requestAnimationFrame);
    }, position);
  }
}
