// What users enter of a sample. The requests, the store, the sample's page, its activity and the refusals read this table.
import * as v from 'valibot';
import { calendarDay, filledText, integer, listOf, shortText } from '#shared/api/fields';
import { ExperimentType, SampleSexType } from '#shared/enumerations';

/** What the older edit form accepts as a name, a project and a target. */
export const PLAIN_NAME = /^[\w-]*$/;

const plainName = v.pipe(shortText, v.regex(PLAIN_NAME, 'Use only letters, digits, "-" and "_".'));
const filledName = v.pipe(plainName, v.nonEmpty('This must not be empty.'));
const experimentType = v.enum(ExperimentType, `The type is one of ${Object.values(ExperimentType).join(', ')}.`);
const text = v.optional(v.string());
const flag = v.optional(v.boolean());
const day = v.optional(calendarDay);
/** Null takes the person away. */
const person = v.optional(
  v.pipe(
    v.nullable(integer),
    v.transform((id) => id ?? undefined),
  ),
);

/**
 * `caption` names it on the sample's page and in its activity, `control` where it is edited and in refusals, and
 * `newCase` in the form for a new case.
 */
/* @__NO_SIDE_EFFECTS__ */
function fact<Value extends v.GenericSchema>(value: Value, caption: string, control = caption, newCase = control) {
  return { ...value, caption, control, newCase };
}

/** The rows of the sample's page, in their order. */
export const ROW_FACTS = {
  sequencingId: fact(v.optional(shortText), 'Sequencing ID', 'Sequencing ID', 'Sequencing Id'),
  experimentType: fact(v.pipe(v.string(), experimentType), 'Experiment', 'Experiment Type'),
  sex: fact(v.optional(v.enum(SampleSexType)), 'Sex', 'Biological Sex', 'Sex'),
  affected: fact(flag, 'Affected', 'Affected Status'),
  dateOfBirth: fact(day, 'Date of Birth'),
  dateOfCollection: fact(day, 'Date of Collection', 'Date of Collection', 'Date of Sample Collection'),
  reportedGeographicOrigin: fact(v.optional(v.object({ geonameId: integer })), 'Reported Origin', 'Place of Origin'),
  target: fact(v.optional(plainName), 'Target'),
  targetManagedFileId: fact(text, 'Target file', 'Target Region (BED File)'),
  project: fact(filledName, 'Project', 'Project', 'Project Name'),
};

/** These hold the ids of accounts. */
export const PERSON_FACTS = {
  assignment: fact(person, 'Responsible'),
  reviewAssignment: fact(person, 'Reviewer'),
};

/** Boxes to tick. One that nobody has ticked says nothing, where a "no" of the others is a value. */
export const BOX_FACTS = {
  dateOfBirthNotApplicable: fact(flag, 'Date of Birth not applicable'),
  useInReferenceSet: fact(flag, 'Use in Reference Set'),
};

/** What that page shows in a place of its own, or not at all, comes first. */
export const SAMPLE_FACTS = {
  name: fact(filledName, 'Name', 'Sample Name', 'Sample Identifier'),
  ...PERSON_FACTS,
  labels: fact(v.optional(listOf(shortText)), 'Labels', 'Labels', 'Custom Labels'),
  phenotypeHO: fact(
    v.optional(listOf(filledText)),
    'HPO Phenotypic Features',
    'Human Phenotype Ontology (HPO) Terms',
    'Phenotype Terms',
  ),
  phenotype: fact(text, 'Phenotype Description', 'Phenotype Summary', 'Clinical Description'),
  diagnosis: fact(text, 'Diagnosis'),
  ...BOX_FACTS,
  ...ROW_FACTS,
};

export type FactName = keyof typeof SAMPLE_FACTS;
export type FactValues = v.InferOutput<v.ObjectSchema<typeof SAMPLE_FACTS, undefined>>;
