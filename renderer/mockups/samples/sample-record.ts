/**
 * Holds one demo record of a sample and the options for two of its fields. The option lists are
 * also the source of types: the record takes the permitted values of its sex and experiment type
 * from them. A new option thus widens the type by itself, and removing one that the demo record
 * uses fails to compile.
 */
export const SEXES = [
  { value: 'UNKNOWN', label: 'Unknown / Not provided' },
  { value: 'MALE', label: 'Male' },
  { value: 'FEMALE', label: 'Female' },
  { value: 'NOT_APPLICABLE', label: 'Not Applicable' },
] as const;

export const EXPERIMENT_TYPES = [
  { value: 'WGS', label: 'Whole Genome Sequencing (WGS)' },
  { value: 'WES', label: 'Whole Exome Sequencing (WES)' },
  { value: 'RNA_SEQ', label: 'RNA Sequencing' },
  { value: 'TARGETED', label: 'Targeted Panel' },
] as const;

export interface SampleRecord {
  summary: {
    id: number;
    name: string;
    project: string;
    publicId: string;
    sequencingId: string;
    computationalStatus: string;
    analysisStatus: string;
    owner: string;
  };
  /**
   * The union of the values listed above. It rests on their "as const", without which it would be
   * just string.
   */
  sex: (typeof SEXES)[number]['value'];
  affected: boolean;
  /** Year-month-day. */
  dateOfBirth: string;
  /**
   * Stands beside the date and doesn't replace it: dateOfBirth must be a string in either case.
   */
  dateOfBirthNotApplicable: boolean;
  diagnosis: string;
  phenotype: string;
  phenotypeHO: { id: string; label: string }[];
  experimentType: (typeof EXPERIMENT_TYPES)[number]['value'];
  reportedGeographicOrigin: string;
  targetManagedFileName: string;
  useInReferenceSet: boolean;
  labels: string[];
  /**
   * A point in time, whose local day can differ by time zone. The date of birth is plain text and
   * so can't slip to another day.
   */
  createdDate: Date;
}

/**
 * One object shared by all that import it. Code that edits the record should copy it first, with
 * its nested summary, terms and labels.
 */
export const SAMPLE_RECORD: SampleRecord = {
  summary: {
    id: 1042,
    name: 'PROB_001_A',
    project: 'RareDisease_Cohort_2026',
    publicId: 'SAMP-98234',
    sequencingId: 'FC-987-L3',
    computationalStatus: 'COMPLETED',
    analysisStatus: 'IN_PROGRESS',
    owner: 'Dr. Ilse Vandermark',
  },
  sex: 'FEMALE',
  affected: true,
  dateOfBirth: '2015-08-12',
  dateOfBirthNotApplicable: false,
  diagnosis: 'Suspected neurodevelopmental disorder. Early onset seizures.',
  phenotype: 'Developmental delay, hypotonia',
  phenotypeHO: [
    { id: 'HP:0001263', label: 'Global developmental delay' },
    { id: 'HP:0001252', label: 'Hypotonia' },
    { id: 'HP:0001250', label: 'Seizures' },
  ],
  experimentType: 'WES',
  reportedGeographicOrigin: 'Western Europe',
  targetManagedFileName: 'Twist_Exome_Target_hg38.bed',
  useInReferenceSet: false,
  labels: ['priority-high', 'trio-proband'],
  createdDate: new Date('2026-08-25T10:00:00Z'),
};
