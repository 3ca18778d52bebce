// The shell's menu bar lives in a closed shadow root, which only the accessibility tree sees into.
import type { CDPSession, Page } from '@playwright/test';

async function menuItems(devTools: CDPSession) {
  const { nodes } = await devTools.send('Accessibility.getFullAXTree');
  return nodes
    .filter((node) => node.role?.value === 'menuitem')
    .map(({ name, properties, backendDOMNodeId }) => ({
      label: String(name?.value),
      enabled: !properties?.some((property) => property.name === 'disabled'),
      backendNodeId: backendDOMNodeId,
    }));
}

async function clickThrough(page: Page, labels: string[]): Promise<CDPSession> {
  const devTools = await page.context().newCDPSession(page);
  await page.keyboard.press('F10');
  for (const label of labels) {
    const item = (await menuItems(devTools)).findLast((candidate) => candidate.label === label);
    if (!item) throw new Error(`The menu shows no "${label}".`);
    const { model } = await devTools.send('DOM.getBoxModel', { backendNodeId: item.backendNodeId });
    const [left = 0, top = 0] = model.content;
    await page.mouse.click(left + 4, top + 4);
  }
  return devTools;
}

/** Clicks through the menu bar: `chooseMenu(page, 'File', 'Open Genomic File...')`. */
export async function chooseMenu(page: Page, ...labels: string[]): Promise<void> {
  await clickThrough(page, labels);
}

/** The items of the menu that the labels lead to, the disabled ones in parentheses. */
export async function readMenu(page: Page, ...labels: string[]): Promise<string[]> {
  const devTools = await clickThrough(page, labels);
  const whileOpen = await menuItems(devTools);
  await page.keyboard.press('Escape');
  const outer = (await menuItems(devTools)).map(({ label }) => label);
  if (labels.length > 0) await page.keyboard.press('F10');
  return whileOpen
    .filter(({ label }) => !outer.includes(label))
    .map(({ label, enabled }) => (enabled ? label : `(${label})`));
}
