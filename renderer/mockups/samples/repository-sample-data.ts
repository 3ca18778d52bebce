/*
 * Supplies one fully filled sample record with its jobs and its activity, for a page that shows a
 * sample in detail. The three belong together by content alone: no id links a job or an entry to
 * the sample, and the times have to agree by hand. Owner and reviewer are shared constants, so the
 * record and the activity show the same names.
 */
import { ExperimentType } from '#shared/enumerations';
import type { TimelineEntry } from './activity-timeline';

/**
 * Stands for a person, a team or an organization alike. Just the prefix of the public id tells
 * which: USR-, GRP- or ORG-.
 */
interface Party {
  id: number;
  name: string;
  publicId: string;
}

export interface ReadFile {
  id: number;
  filename: string;
  fileSize: number;
  /**
   * Open text, so the compiler does not catch a misspelt value.
   */
  readType: string;
  /**
   * The values in the data differ in length, so nothing should count on a fixed one.
   */
  checksum?: string;
  /**
   * Starts as false for each file of the record.
   */
  selected: boolean;
}

export interface RepositorySample {
  /**
   * Repeats some facts of the record itself, such as the experiment type. Nothing keeps the two in
   * step, so a change has to be made in both places.
   */
  summary: {
    name: string;
    project: string;
    publicId: string;
    sequencingId?: string;
    experimentType?: ExperimentType;
    computationalStatus: string;
    analysisStatus?: string;
    owner?: Party;
    assignment?: Party;
    reviewAssignment?: Party;
  };
  /**
   * Separate from the assignment in the summary, and the two may differ: here the summary has a
   * team and this has the owner.
   */
  assignment?: Party;
  reviewAssignment?: Party;
  useInReferenceSet?: boolean;
  experimentType?: ExperimentType;
  target?: string;
  path: string;
  /**
   * A moment in time, given in UTC, so the day it falls on can depend on the reader's zone, unlike
   * the birth and collection days.
   */
  createdDate: Date;
  diagnosis?: string;
  phenotype?: string;
  affected?: boolean;
  sex?: string;
  /** This and the next are calendar days, the same everywhere. */
  dateOfBirth?: Date;
  /**
   * Built from local year, month and day, with months counted from 0: new Date(2026, 7, 10) is 10
   * August.
   */
  dateOfCollection?: Date;
  dateOfBirthNotApplicable?: boolean;
  /**
   * The country name is required while the fuller place name is not, so a display can count on the
   * former alone.
   */
  reportedGeographicOrigin?: { geonameId: number; canonicalName?: string; countryName: string; countryCode?: string };
  phenotypeHO: { id: string; name: string; definition?: string }[];
  /**
   * Values are finished texts with their units, such as 38.5x, and can't be compared or added up
   * as numbers.
   */
  statistics?: Record<string, string>;
  organizations: Party[];
  labels: string[];
  /**
   * Named values, such as a batch and its number, whereas labels are bare words.
   */
  tags?: Record<string, string>;
  reads?: ReadFile[];
}

/**
 * The same object serves as owner in the summary and as assignment of the record, so changing it
 * in place would show in both.
 */
const OWNER: Party = { id: 42, name: 'Dr. Marit Solheim', publicId: 'USR-42' };
const REVIEWER: Party = { id: 18, name: 'Prof. Aurelio Venn', publicId: 'USR-18' };

/**
 * Birth on 12 November 2025 and creation on 18 August 2026 give the nine months that the phenotype
 * speaks of; move one and the text must follow.
 */
export const REPOSITORY_SAMPLE: RepositorySample = {
  summary: {
    name: 'SMPL-2026-08A9',
    project: 'Undiagnosed Pediatric Neurodevelopmental Panel',
    publicId: 'SAM-89420-EX',
    sequencingId: 'SQ-2026-99A12',
    experimentType: ExperimentType.WGS,
    computationalStatus: 'COMPLETED',
    analysisStatus: 'IN_REVIEW',
    owner: OWNER,
    assignment: { id: 101, name: 'Bioinformatics Team Alpha', publicId: 'GRP-101' },
    reviewAssignment: REVIEWER,
  },
  assignment: OWNER,
  reviewAssignment: REVIEWER,
  useInReferenceSet: true,
  experimentType: ExperimentType.WGS,
  target: 'Lumiseq Whole Genome, 30x',
  path: '/data/sequencing/2026/URDP/SMPL-2026-08A9/',
  createdDate: new Date('2026-08-18T09:30Z'),
  diagnosis: 'Developmental delay with hypotonia and seizures',
  phenotype:
    'Nine-month-old girl who does not sit without support, with generalized hypotonia and two febrile seizures.',
  affected: true,
  sex: 'FEMALE',
  dateOfBirth: new Date(2025, 10, 12),
  dateOfCollection: new Date(2026, 7, 10),
  reportedGeographicOrigin: {
    geonameId: 2_661_552,
    canonicalName: 'Bern, Canton of Bern, Switzerland',
    countryName: 'Switzerland',
    countryCode: 'CH',
  },
  phenotypeHO: [
    {
      id: 'HP:0001256',
      name: 'Intellectual disability',
      definition: 'Intellectual functioning well below average, which begins during development.',
    },
    {
      id: 'HP:0001290',
      name: 'Generalized hypotonia',
      definition: 'Muscle tone that is too low in the whole body.',
    },
    {
      id: 'HP:0001263',
      name: 'Global developmental delay',
      definition: 'Milestones that are reached late in several areas of development.',
    },
    {
      id: 'HP:0002376',
      name: 'Delayed speech and language development',
      definition: 'Speech and understanding that come later than in children of the same age.',
    },
  ],
  statistics: {
    meanCoverage: '38.5x',
    mappedReadsPercentage: '99.4%',
    totalReads: '820.4 M',
    q30Rate: '93.2%',
    duplicateRate: '1.8%',
  },
  organizations: [
    { id: 1, name: 'Nordhaven Institute of Genomics', publicId: 'ORG-1' },
    { id: 2, name: 'Rare Childhood Disease Research Network', publicId: 'ORG-2' },
  ],
  labels: ['Rare Disease', 'Urgent', 'Trio Candidate', 'Pediatric'],
  tags: { Batch: 'B2026_08', Sequencer: 'Lumiseq 4000', Pipeline: 'v3.4.1', QC_Grade: 'PASS' },
  reads: [
    {
      id: 1,
      filename: 'SMPL-2026-08A9_R1.fastq.gz',
      fileSize: 42_100_500_100,
      readType: 'PAIRED_END_R1',
      checksum: '5b0c1f7e92ad4483c6e0b7d915f23a6871fe0d4cb92a5e36788c01d4fa6be273',
      selected: false,
    },
    {
      id: 2,
      filename: 'SMPL-2026-08A9_R2.fastq.gz',
      fileSize: 43_500_200_800,
      readType: 'PAIRED_END_R2',
      checksum: 'c81e4a07d3f65b92187ae0cd4f3b6921ed70a85c3e9f1246b0d7782afc5931e4',
      selected: false,
    },
    {
      id: 3,
      filename: 'SMPL-2026-08A9.recal.bam',
      fileSize: 85_400_000_000,
      readType: 'ALIGNED_BAM',
      checksum: '9f27c3b05ae14d688e02fb71d6c94a35',
      selected: false,
    },
    {
      id: 4,
      filename: 'SMPL-2026-08A9.filtered.vcf.gz',
      fileSize: 1_250_000_000,
      readType: 'VARIANT_VCF',
      checksum: 'a47d9e10c82b6f35e1907dc4',
      selected: false,
    },
  ],
};

/**
 * Listed in the order they ran, each starting after the one before has ended: 10:00 AM plus 2h 15m
 * is 12:15 PM, and the next begins at 12:20 PM. Start and duration are plain texts, so this holds
 * by hand alone.
 */
export const JOBS = [
  {
    id: 'job-1',
    name: 'BWA-MEM Alignment & Sorting',
    status: 'success',
    startTime: '2026-08-24 10:00 AM',
    duration: '2h 15m',
  },
  {
    id: 'job-2',
    name: 'FreeBayes Variant Discovery',
    status: 'success',
    startTime: '2026-08-24 12:20 PM',
    duration: '4h 30m',
  },
  {
    id: 'job-3',
    name: 'Exomiser Prioritization with HPO Matching',
    status: 'success',
    startTime: '2026-08-24 05:00 PM',
    duration: '45m',
  },
  {
    id: 'job-4',
    name: 'MultiQC Aggregate Quality Report',
    status: 'success',
    startTime: '2026-08-24 05:50 PM',
    duration: '5m',
  },
];

const UPDATED = 'updated the record';
const COMMENTED = 'commented';

/**
 * Oldest first. The first entry, at 6:00 PM, follows the last job, which ends at 5:55 PM. Names
 * come from the shared constants but the initials are typed in, so a new name needs new initials
 * too.
 */
export const ACTIVITY: readonly TimelineEntry[] = [
  {
    id: 'ev-1',
    author: 'System Pipeline',
    avatar: { text: 'SYS' },
    deed: UPDATED,
    when: 'Aug 24, 6:00 PM',
    content: 'Variant calling and annotation completed. The output VCF was registered.',
  },
  {
    id: 'ev-2',
    author: OWNER.name,
    avatar: { text: 'MS' },
    deed: COMMENTED,
    when: 'Aug 25, 9:15 AM',
    content: 'Reviewed the prioritization. There is a candidate in STXBP1 that fits the seizures and the hypotonia.',
  },
  {
    id: 'ev-3',
    author: REVIEWER.name,
    avatar: { text: 'AV' },
    deed: COMMENTED,
    when: 'Aug 25, 11:30 AM',
    content: 'I agree. A Sanger confirmation for the family trio is scheduled for next week.',
  },
];
