// The program of a reader. It stands here because its jobs belong to subsystems that don't know each other.
import { findBigBed, readBigBedRegion, readBigBedRows } from './files/bed/big-bed-jobs.ts';
import { findRecords } from './files/imports/find-records.ts';
import { findRegionIndex } from './files/imports/find-region-index.ts';
import { convertApart, showLines } from './files/imports/record-jobs.ts';
import { showHeader } from './files/vcf/vcf-file.ts';
import { serveJobs } from './reader/serve-jobs.ts';
import { checkTemplate, fillTemplate } from './reports/template-jobs.ts';
import { findMissingReads } from './samples/alignment-index.ts';
import { findBigWigGenome, findTrackHeader } from './samples/track-header.ts';

serveJobs([
  findRecords,
  convertApart,
  showLines,
  showHeader,
  findBigBed,
  readBigBedRows,
  readBigBedRegion,
  findRegionIndex,
  findTrackHeader,
  findBigWigGenome,
  findMissingReads,
  checkTemplate,
  fillTemplate,
]);
