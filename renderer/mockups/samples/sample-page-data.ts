/**
 * Holds the fixed data behind the sample page: one sample with its files and statistics, and the
 * events of its timeline. The page shows the sample as it is and builds a longer list of events
 * when a comment is added. An event's type also decides how its content is treated, since the page
 * marks all but comments as markup. Text that a user has typed therefore belongs in a comment.
 */
export interface SampleEvent {
  id: number;
  /**
   * The page picks the avatar by this type, so a new one needs an avatar in timelineEntry as well.
   */
  type: 'system' | 'alert' | 'comment';
  author: string;
  /** Markup, but plain text in a comment. */
  content: string;
  timestamp: Date;
}

/**
 * Not exported, so other files get at this shape through the type of SAMPLE.
 */
interface DemoSample {
  id: number;
  name: string;
  projectName: string;
  changedDate: Date;
  ownerName: string;
  locked: boolean;
  sequencingId: string;
  phenotype: string;
  diagnosis: string | null;
  phenotypeHO: string[];
  labels: string[];
  assignment: string;
  files: { id: number; name: string; size: string; type: string; path: string; date: Date }[];
  target: string;
  experimentType: string;
  computationalStatus: string;
  analysisStatus: string;
  genome: string;
  enrichment: string;
  /**
   * Values are finished texts with their units, such as "120x". The status is stored beside the
   * value and not worked out from it, so whoever changes one has to look at the other.
   */
  statistics: { key: string; value: string; status: 'good' | 'warn' | 'bad'; msg: string }[];
}

/**
 * Shared by the sample's owner and the author of the comment below, so that both stay the same
 * person.
 */
const OWNER = 'Dr. Marit Solheim';

/**
 * Months count from zero in these dates: 10 is November and 9 is October. They are built in local
 * time, so 14:20 stays 14:20 wherever they are also formatted in local time.
 */
export const SAMPLE: DemoSample = {
  id: 4092,
  name: 'SAMPLE-XYZ-902',
  projectName: 'Rare_Diseases_Cohort_A',
  changedDate: new Date(2023, 10, 20, 14, 20),
  ownerName: OWNER,
  locked: false,
  sequencingId: 'SEQ-RUN-88_A01',
  phenotype:
    'Global developmental delay with generalized hypotonia and recurrent seizures since the age of seven months.',
  diagnosis: null,
  phenotypeHO: ['HP:0001263', 'HP:0001250', 'HP:0001290'],
  labels: ['Trio Analysis', 'High Priority'],
  assignment: 'jonas.weidel@clinic.example',
  files: [
    { id: 1, name: 'sample_L001.bam', size: '4.2 GB', type: 'BAM', path: '/data/bams/', date: new Date(2023, 9, 16) },
    {
      id: 2,
      name: 'sample_L001.vcf.gz',
      size: '120 MB',
      type: 'VCF',
      path: '/data/vcfs/',
      date: new Date(2023, 9, 17),
    },
    { id: 3, name: 'qc_report.pdf', size: '2.1 MB', type: 'PDF', path: '/data/reports/', date: new Date(2023, 9, 17) },
  ],
  target: 'Arcova Human Exome v7',
  experimentType: 'WES',
  computationalStatus: 'Finished',
  analysisStatus: 'In Progress',
  genome: 'hg38',
  enrichment: 'High-Cov',
  statistics: [
    { key: 'Mean Coverage', value: '120x', status: 'good', msg: 'Optimal' },
    { key: 'Target Bases > 20x', value: '98.5%', status: 'good', msg: '> 95%' },
    { key: 'Contamination', value: '0.01%', status: 'good', msg: 'Low' },
    { key: 'Ti/Tv Ratio', value: '2.1', status: 'warn', msg: 'Check reference' },
  ],
};

/**
 * Oldest first. The page appends new comments at the end, which keeps this order.
 */
export const SAMPLE_EVENTS: readonly SampleEvent[] = [
  {
    id: 1,
    type: 'system',
    author: 'System',
    content: 'Sample created by batch import from <b>Lumiseq 4000</b>.',
    timestamp: new Date(2023, 9, 15, 9, 30),
  },
  {
    id: 2,
    type: 'alert',
    author: 'Pipeline Bot',
    content: 'First QC warning: the duplicate rate is slightly high (12%). Alignment proceeds.',
    timestamp: new Date(2023, 9, 15, 10, 45),
  },
  {
    id: 3,
    type: 'system',
    author: 'System',
    // A class, since a style would be removed from inserted markup.
    content: 'Computational status changed to <b class="text-success">Finished</b>.',
    timestamp: new Date(2023, 9, 17, 2),
  },
  {
    id: 4,
    type: 'comment',
    author: OWNER,
    content:
      'Assigned to Jonas, since this is a strong candidate for a trio analysis. Please check the coverage of CDKL5 first.',
    timestamp: new Date(2023, 9, 18, 9),
  },
];
