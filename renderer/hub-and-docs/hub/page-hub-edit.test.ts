/*
 * Tests the edit page from its typed fields to the body of the save request. The main rule is that
 * a save carries the texts of the record whose id it names, through slow answers, failures and a
 * change of id. The other tests cover the checks on the fields, a refused save, and values typed
 * into the selects without Enter.
 */
import { TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';
import { provideToastr } from 'ngx-toastr';
import { expect, it, vi } from 'vitest';
import { expectRequest, takeRequests } from '../../frame/api/api.fixture';
import { mount } from '../../query/query.fixture';
import { all, answer, buttons, press, rendered, textOf, type } from '../../screen.fixture';
import { PageHubEditComponent } from './page-hub-edit';

const FIND = '/api-x/v1/hub/find';
const SAVE = '/api-x/v1/hub/save';

/**
 * The title also marks the column and the text, 'A' giving 'A_score' and 'About A', so anything
 * left from the wrong record is visible. Several fields are missing on purpose, to test what is
 * sent in their place.
 */
const recordOf = (title: string) => ({
  description: {
    title,
    labels: ['cancer'],
    licenseType: 'ODC_ODbL',
    columns: [{ name: `${title}_score`, type: 'FLOAT', description: 'Its score' }],
  },
  descriptionText: `About ${title}`,
  publiclyAvailable: true,
  versions: ['1'],
});

/**
 * `closest` starts at the button itself and goes up, so a button inside a disabled fieldset counts
 * as disabled too.
 */
const canSubmit = () => buttons('Submit').some((button) => !button.closest(':disabled'));

it("never sends one database's texts under another's id, however slow or broken the service is", async () => {
  const { update } = mount(PageHubEditComponent, { id: 'ana/a:1' }, [provideToastr()]);
  await rendered();
  // Typed before the record is there. The text must neither allow a submit nor survive into the
  // loaded draft.
  type('Title', 'typed too early');
  await rendered();
  expect(canSubmit()).toBe(false);
  await answer('GET', FIND, recordOf('A'));
  expect(canSubmit()).toBe(true);

  update({ id: 'ana/b:1' });
  await rendered();
  type('Title', 'typed too early');
  await rendered();
  // The id is already that of b while its record is pending: the columns of a must be gone, and a
  // submit impossible.
  expect([canSubmit(), document.body.textContent.includes('A_score')]).toEqual([false, false]);
  // A failure must leave the form closed, as there is still no record for this id.
  await answer('GET', FIND, null, 500);
  expect(canSubmit()).toBe(false);

  press('Try again');
  await answer('GET', FIND, recordOf('B'));
  press('Submit');
  await rendered();
  // The detour through JSON compares what would really be sent, without keys that are undefined.
  // Fields missing from the record go out as blank texts or false.
  expect(JSON.parse(JSON.stringify(expectRequest('POST', SAVE).request.body))).toMatchObject({
    id: 'ana/b:1',
    title: 'B',
    species: '',
    genome: '',
    labels: ['cancer'],
    githubUrl: '',
    columns: [{ name: 'B_score', type: 'FLOAT', description: 'Its score' }],
    descriptionText: 'About B',
    publiclyAvailable: true,
    licenseAcceptRequired: false,
    licenseType: 'ODC_ODbL',
    licenseText: '',
  });
});

it('asks for a title and a web address, and says why a save has failed', async () => {
  mount(PageHubEditComponent, { id: 'ana/a:1' }, [provideToastr()]);
  const navigate = vi.spyOn(TestBed.inject(Router), 'navigate');
  await answer('GET', FIND, recordOf('A'));
  // The steps build on each other: the blank title has to be mended before the addresses can be
  // judged. A blank address is fine, one with another scheme is not.
  for (const [field, text, isFine] of [
    ['Title', '', false],
    ['Title', 'A', true],
    ['Database Home URL', 'ftp://a.example', false],
    ['Database Home URL', 'http://a.example', true],
    ['Database Home URL', '', true],
  ] as const) {
    type(field, text);
    await rendered();
    expect(canSubmit(), `${field}: ${text}`).toBe(isFine);
  }
  press('Submit');
  await answer('POST', SAVE, { detail: 'This database belongs to somebody else.' }, 403);
  expect(textOf('app-inline-error').join()).toContain('This database belongs to somebody else.');
  // After the refusal the page stays, the button works again, and no further request has been
  // made.
  expect([navigate.mock.calls, canSubmit(), takeRequests()]).toEqual([[], true, []]);
});

it('saves a genome and a label that were typed without Enter', async () => {
  mount(PageHubEditComponent, { id: 'ana/a:1' }, [provideToastr()]);
  await answer('GET', FIND, recordOf('A'));
  // The position picks the select: the first takes the genome, the second the labels.
  for (const [index, text] of ['T2T', 'exomes'].entries()) {
    const field = all('ng-select input')[index];
    Object.assign(field ?? {}, { value: text });
    // Assigning `value` fires no event by itself. The blur that follows has to take over the text,
    // as no Enter is pressed.
    field?.dispatchEvent(new Event('input', { bubbles: true }));
    await rendered();
    field?.dispatchEvent(new Event('blur'));
  }
  press('Submit');
  await rendered();
  // The typed label joins the one from the record instead of replacing it.
  expect(expectRequest('POST', SAVE).request.body).toMatchObject({ genome: 'T2T', labels: ['cancer', 'exomes'] });
});
