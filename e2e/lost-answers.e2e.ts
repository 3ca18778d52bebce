// One answer of a screen gets lost, as by a change of Wi-Fi, and nothing else is touched.
import { mkdirSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { expect, type Page } from '@playwright/test';
import { BACKEND_BASE_PATH } from '#shared/backend-access';
import { patchSampleDetails } from '#shared/api/sample-edits';
import * as api from '#shared/api/workspaces';
import { storeSample } from '../backend/samples/stored-sample.fixture.ts';
import { button } from './notebook.fixture.ts';
import { type Portal, test } from './portal.fixture.ts';

/** Neither is true of this patient, not for a moment. */
const NEVER_SAID = /EIF4A1|Subject Sex Unknown/;

/**
 * A page that differs from the whole one passes only if it contains one of these phrases.
 */
const SAYS_WHAT_IS_MISSING = /could not be|did not answer|does not answer/;

/** TP53 on GRCh37. On GRCh38 another gene lies there. */
const VCF = `##fileformat=VCFv4.2
##contig=<ID=17,length=81195210>
#CHROM	POS	ID	REF	ALT	QUAL	FILTER	INFO	FORMAT	Ada
17	7577120	.	C	T	50	PASS	.	GT:DP	0/1:30
`;

/**
 * Builds the notebook through the API and signs in last. The order matters: the workspace needs
 * the sample's public id, and the variant must be in the workspace before it can go into the
 * report.
 */
async function openNotebook({ people, dataDir, signIn }: Portal) {
  const ada = people.user('ada');
  const path = join(dataDir, 'files', 'ada.vcf');
  mkdirSync(join(dataDir, 'files'), { recursive: true });
  writeFileSync(path, VCF);
  const sample = storeSample(people, ada.id, 'Ada', { path, sampleNames: ['Ada'] });
  await ada.call(patchSampleDetails, {
    params: { id: sample.publicId },
    body: { sex: 'female', diagnosis: 'Li-Fraumeni syndrome', phenotypeHO: ['HP:0002664'] },
  });
  const { id } = await ada.call(api.createWorkspace, { body: { samplePublicId: sample.publicId } });
  const variant = {
    id: 'tp53',
    variantRef: { type: 'NUCLEAR_SNV', sourceId: sample.files[0]?.id ?? '', variantId: '{}' },
    variantSnapshot: { gene: { symbol: 'TP53' }, genome: 'hg19', variantDisplay: '17:7577120-C>T' },
  } as const;
  const params = { workspaceId: id };
  await ada.call(api.addVariant, { params, body: { variant } });
  await ada.call(api.addVariantToReport, { params, body: { variantId: variant.id } });
  await signIn(ada);
  return { address: `/workspace/${id}`, fileId: sample.files[0]?.id ?? '' };
}

/**
 * One page to try: where it is, what to click once it is open, and a text that proves it complete.
 */
interface Visit {
  path: (fileId: string) => string;
  show?: (page: Page) => Promise<void>;
  has: RegExp;
}

const VISITS: Record<string, Visit> = {
  "a report's page": { path: () => 'report', has: /Li-Fraumeni.*17:7577120-C>T \(GRCh37\)/s },
  "a table's details": {
    // The address holds the file's id, which is not known until openNotebook has stored the
    // sample.
    path: (fileId) => `vcf/${fileId}`,
    async show(page) {
      await page.locator('app-grid-row').getByText('7,577,120').click();
      await button(page, 'Show Details').click();
    },
    has: /\(hg19\) TP53 c\.818G>A.*NM_000546\.6 missense/,
  },
};

/** What a request asks for. An import has another name at each visit. */
const subjectOf = (url: URL) => url.pathname.replace(/imports\/[^/]+/, 'imports/ID');

for (const [name, { path, show, has }] of Object.entries(VISITS)) {
  test(`${name} shows the same when an answer was lost, or says what is missing`, async ({ page, portal }) => {
    const { address, fileId } = await openNotebook(portal);
    const visit = (visited: Page) => portal.goto(`${address}/${path(fileId)}`, visited);
    const textOf = async (visited: Page) => (await visited.locator('body').innerText()).replaceAll(/\s+/g, ' ');

    const asked = new Set<string>();
    // Listens before the first visit, so the earliest requests are noted too. The set keeps one
    // entry for each path, however often it is asked for.
    page.on('request', (request) => {
      const url = new URL(request.url());
      if (url.pathname.startsWith(`${BACKEND_BASE_PATH}/`)) asked.add(subjectOf(url));
    });
    await visit(page);
    await show?.(page);
    await expect.poll(() => textOf(page)).toMatch(has);
    // The text to compare with is taken once the network is quiet. Otherwise a late answer could
    // be missing from it, and its request from the list.
    await page.waitForLoadState('networkidle');
    const whole = await textOf(page);

    const lost = [...asked];
    async function loseEach(): Promise<void> {
      // The four runs share this array. Taking an entry is a single synchronous step, so no two
      // runs get the same subject, and each run ends when the array is empty.
      for (let subject; (subject = lost.shift());) {
        const visited = await page.context().newPage();
        const isSubject = (url: URL) => subjectOf(url) === subject;
        // Only the first request for the subject fails. If the page asks again, it gets its answer
        // and may end up whole.
        await visited.route(isSubject, (route) => route.abort(), { times: 1 });
        await visit(visited);
        // Where the table itself is missing, there is nothing to click.
        void show?.(visited).catch(() => undefined);
        const texts: string[] = [];
        // Keeps every text it sees, not just the last, so a false statement that is soon corrected
        // is still caught below.
        const isSound = async () => {
          const text = await textOf(visited);
          texts.push(text);
          return text === whole || SAYS_WHAT_IS_MISSING.test(text);
        };
        await expect.poll(isSound, { message: subject }).toBe(true);
        // Checked after the page has settled, over all the texts gathered on the way there.
        expect(texts.filter((text) => NEVER_SAID.test(text))).toEqual([]);
        await visited.close();
      }
    }
    // Four pages at a time shorten the run, as every lost answer needs a visit of its own.
    await Promise.all([loseEach(), loseEach(), loseEach(), loseEach()]);
  });
}
