/*
 * Holds the state of a simulated genome workspace in signals and changes it through short methods,
 * with log lines as the visible trace of most actions. The ways of opening a file meet in
 * selectFile, which sets name, type and view together and drops the rows chosen before. The VCF
 * table is derived: its records are filtered again when the search or one of the two filters
 * changes. Files are names and types only, so opening one reads nothing from disk. The one delayed
 * step is the simulated refresh, whose timers are cancelled when the providing screen is
 * destroyed.
 */
import { computed, DestroyRef, inject, Injectable, signal } from '@angular/core';
import {
  type FileType,
  filterVcfRecords,
  type MockBedFeature,
  type MockVcfRecord,
  type MockWorkspaceFile,
  VCF_RECORDS,
} from './sandbox-files';

interface MockLogLine {
  time: string;
  type: 'info' | 'success' | 'warning';
  message: string;
}

interface MockRecentFile extends MockWorkspaceFile {
  path: string;
  size: string;
  lastOpened: string;
}

/**
 * Once 30 lines are held, a new one pushes out the oldest.
 */
const MAX_LOG_LINES = 30;

const RECENT_FILES: readonly MockRecentFile[] = [
  {
    name: 'BRCA1_germline_panel.vcf',
    path: '/workspaces/BRCA1_germline_panel.vcf',
    size: '1.2 MB',
    type: 'vcf',
    lastOpened: '10 mins ago',
  },
  {
    name: 'tumor_normal_alignment.bam',
    path: '/workspaces/tumor_normal_alignment.bam',
    size: '410.5 MB',
    type: 'bam',
    lastOpened: '2 hours ago',
  },
  {
    name: 'gencode_v43_exons.bed',
    path: '/workspaces/gencode_v43_exons.bed',
    size: '14.2 MB',
    type: 'bed',
    lastOpened: '1 day ago',
  },
];

/**
 * A function and not a constant, so that each Sandbox gets signals of its own. Shared ones would
 * carry the progress of one screen into the next.
 */
function walkthroughs() {
  return [
    {
      id: 'vcf_analysis',
      title: 'Analyze VCF Variants',
      description: 'Find mutations, query clinical levels, and inspect locus info panels.',
      steps: [
        'Open a VCF file or load the workspace folder.',
        'Filter genes (e.g., search "BRCA2" inside the table).',
        'Select a row in the table to display full chromosome coordinate depths.',
      ],
      completedSteps: signal(1),
      expanded: signal(true),
    },
    {
      id: 'bam_alignment',
      title: 'Review BAM Read Alignment',
      description: 'Zoom and inspect reference sequence nucleotide mismatches.',
      steps: [
        'Open the brca_region.bam alignment map track.',
        'Use the Zoom slider to focus nucleotide alignment grids.',
      ],
      completedSteps: signal(0),
      expanded: signal(false),
    },
  ];
}

/** What is open, chosen and logged. It ends with the screen, which provides it. */
@Injectable()
export class Sandbox {
  readonly activeView = signal<'landing' | 'workspace'>('landing');
  /**
   * Stays true after goToLanding, which leaves the workspace loaded.
   */
  readonly workspaceLoaded = signal(false);
  /**
   * Set and cleared together with currentFileType: both are null on the landing view.
   */
  readonly currentFile = signal<string | null>(null);
  readonly currentFileType = signal<FileType | null>(null);
  readonly showTerminal = signal(true);
  readonly showFilePickerModal = signal(false);
  /** Shown and logged only: no view is drawn by it. */
  readonly bamZoomLevel = signal(2);
  readonly walkthroughs = walkthroughs();
  readonly recentFiles = signal(RECENT_FILES);
  readonly consoleLogs = signal<readonly MockLogLine[]>([
    { time: '15:28:02', type: 'info', message: 'Mirevo desktop variant sandbox initialized.' },
    { time: '15:28:05', type: 'success', message: 'ClinVar annotation index loaded.' },
  ]);

  readonly vcfSearchQuery = signal('');
  readonly vcfImpactFilter = signal('all');
  readonly vcfSignificanceFilter = signal('all');
  readonly filteredVcfRecords = computed(() =>
    filterVcfRecords(VCF_RECORDS, {
      search: this.vcfSearchQuery(),
      impact: this.vcfImpactFilter(),
      significance: this.vcfSignificanceFilter(),
    }),
  );
  readonly selectedVcf = signal<MockVcfRecord | null>(null);
  readonly selectedBed = signal<MockBedFeature | null>(null);

  /**
   * Timers that have yet to fire. Each takes itself out when it runs.
   */
  private readonly refreshes = new Set<ReturnType<typeof setTimeout>>();

  constructor() {
    // Without this, a pending refresh would still write to the log after the screen is gone.
    inject(DestroyRef).onDestroy(() => this.refreshes.forEach(clearTimeout));
  }

  addLog(type: MockLogLine['type'], message: string): void {
    const time = new Date().toLocaleTimeString('en-GB');
    // Builds a new array, newest line first. With 30 lines held, 31 are joined and the last is cut
    // off.
    this.consoleLogs.update((lines) => [{ time, type, message }, ...lines].slice(0, MAX_LOG_LINES));
  }

  goToLanding(): void {
    this.activeView.set('landing');
    this.currentFile.set(null);
    this.currentFileType.set(null);
    this.addLog('info', 'Switched focus back to Welcome Hub.');
  }

  selectFile({ name, type }: MockWorkspaceFile): void {
    this.currentFile.set(name);
    this.currentFileType.set(type);
    this.activeView.set('workspace');
    // A chosen row belongs to the file that was open, so both selections go, even when the same
    // file is opened again.
    this.selectedVcf.set(null);
    this.selectedBed.set(null);
    this.addLog('info', `Opened workspace track: ${name}`);
  }

  loadMockWorkspace(): void {
    this.workspaceLoaded.set(true);
    // Opened first, so that the success line ends up above the "Opened" line in the log.
    this.selectFile({ name: 'README.md', type: 'md' });
    this.addLog('success', 'Loaded simulated local folder containing 5 variant tracks.');
  }

  importSimulatedTrack(file: MockWorkspaceFile): void {
    this.showFilePickerModal.set(false);
    this.selectFile(file);
  }

  loadRecentFile(file: MockRecentFile): void {
    this.selectFile(file);
    this.addLog('success', `Restored indexing buffer for ${file.name}`);
  }

  clearRecent(): void {
    this.recentFiles.set([]);
    this.addLog('warning', 'Recent sandbox index buffer cleared.');
  }

  toggleTerminal(): void {
    this.showTerminal.update((shown) => !shown);
  }

  /**
   * The level comes as text: "3" is stored as the number 3, but logged as it came.
   */
  onZoomChange(level: string): void {
    this.bamZoomLevel.set(Number(level));
    this.addLog('info', `BAM zoom viewport set to level: ${level}`);
  }

  reparseWorkspace(): void {
    this.addLog('info', 'Refreshing file indices in virtual genome folder...');
    // The callback can use its own handle because it runs only after the assignment. Calls within
    // 200 ms of each other don't replace one another: each logs its own completion.
    const refresh = setTimeout(() => {
      this.refreshes.delete(refresh);
      this.addLog('success', 'Variant database cache sync complete.');
    }, 200);
    this.refreshes.add(refresh);
  }

  selectVcfRecord(record: MockVcfRecord): void {
    this.selectedVcf.set(record);
    // The chromosome is fixed text; only the position comes from the record.
    this.addLog('info', `Selected VCF position: chr17:${record.pos}`);
  }

  selectBedFeature(feature: MockBedFeature): void {
    this.selectedBed.set(feature);
    this.addLog('info', `Selected BED segment: ${feature.name}`);
  }
}
