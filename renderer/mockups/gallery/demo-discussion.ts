/*
 * Builds a fixed discussion of five events for show, dated backwards from the moment the caller
 * passes in. The same moment therefore gives the same dates, and the thread does not age.
 */
import type { DiscussionEvent } from '../../sample-page/activity/discussion-event';

const HOUR_MS = 3_600_000;

/**
 * The authors are shared objects: three of the events point to this one, so a change to it would
 * show in all three.
 */
const INVESTIGATOR = { id: 'u1', name: 'Dr. Elin Vestergaard', role: 'Principal Investigator' };
const ONCOLOGIST = { id: 'u2', name: 'Dr. Tomasz Halicki', role: 'Clinical Oncologist' };
const TECHNICIAN = { id: 'u3', name: 'Priya Raman', role: 'Lab Technician' };

/** A short case history, the oldest event first. */
export function demoDiscussion(now: number): DiscussionEvent[] {
  // Both sides are in milliseconds: 72 hours is 259,200,000 before now.
  const hoursAgo = (hours: number) => new Date(now - hours * HOUR_MS);
  // Nothing sorts the events, so a new one must be put in by its age, between 72 and 5 hours. The
  // fields in metadata differ with the type.
  return [
    {
      id: 'e1',
      type: 'protocol_update',
      author: INVESTIGATOR,
      timestamp: hoursAgo(72),
      metadata: { action: 'opened case', target: 'Trial Alpha-7' },
    },
    {
      id: 'e2',
      type: 'clinical_note',
      author: ONCOLOGIST,
      timestamp: hoursAgo(48),
      content:
        'The patient reports **increasing fatigue** since the second cycle. I recommend a full panel before the next dose.',
      metadata: { severity: 'high' },
    },
    {
      id: 'e3',
      type: 'lab_result',
      author: TECHNICIAN,
      timestamp: hoursAgo(36),
      metadata: {
        filename: 'genomic_panel_results_v2.pdf',
        size: '2.4 MB',
        findings: 'A pathogenic mutation was found in the BRCA1 pathway.',
      },
    },
    {
      id: 'e4',
      type: 'comment',
      author: INVESTIGATOR,
      timestamp: hoursAgo(24),
      content: 'I have reviewed the panel. Agreed: we change the protocol to target the _BRCA1_ mutation directly.',
    },
    {
      id: 'e5',
      type: 'status_change',
      author: INVESTIGATOR,
      timestamp: hoursAgo(5),
      metadata: { oldStatus: 'In Review', newStatus: 'Protocol Amendment Pending' },
    },
  ];
}
