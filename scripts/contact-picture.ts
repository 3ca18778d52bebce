// Draws the e-mail address of the settings for the contact page, where it must not stand as text. Run it after a change.
import { mkdirSync } from 'node:fs';
import { join } from 'node:path';
import { chromium } from '@playwright/test';
import { escapeHtml } from '#shared/escape-html';
import { contactAddress } from '../renderer/frame/boot/environment.ts';
import { findChromium } from '../shell/find-chromium.ts';

const FOLDER = join(import.meta.dirname, '../renderer/public/assets/misc');

await using browser = await chromium.launch({ executablePath: findChromium() });
const page = await browser.newPage({ deviceScaleFactor: 3 });
await page.setContent(`<span style="font: 16px/20px sans-serif; color: black">${escapeHtml(contactAddress)}</span>`);
mkdirSync(FOLDER, { recursive: true });
await page.locator('span').screenshot({ path: join(FOLDER, 'contact.png'), omitBackground: true });
