/*
 * Makes samples from a description, or out of existing ones by linking or joining them. All three
 * ways end in `make`, which writes the sample, its facts, its event and its audit entry, and
 * shares it. Linking and joining first collect their members, refuse unfit ones, and let `combine`
 * work out who may hold the result. A linked sample keeps following its members, whereas a joined
 * one takes their files and merged facts once and may then replace them. Both wrap their steps in
 * `atomically`, because a refusal can still come after the first write.
 */
import type { createAnalysis, joinSamples, linkSamples } from '#shared/api/submission';
import type { ExperimentType } from '#shared/enumerations';
import { noFileText } from '#shared/no-file-text';
import { isTold } from '#shared/patient-facts';
import { audit } from '../account/audit.ts';
import type { Database } from '../database/database.ts';
import { LOCAL_OWNER_ID, ownerWithin } from '../database/owners.ts';
import type { Caller } from '../http/caller.ts';
import { HttpError } from '../http/http-error.ts';
import type { Asked } from '../http/route.ts';
import type { Facts, MemberRole } from './fact-changes.ts';
import { nameOf, placeBelow, placeIn } from './file-places.ts';
import type { SampleCommands } from './sample-commands.ts';
import type { SampleEvents } from './sample-events.ts';
import type { SampleFacts } from './sample-facts.ts';
import { folderOf } from './sample-links.ts';
import type { LocalSample, SampleFile } from './local-sample.ts';
import type { Samples } from './samples.ts';

type Submission = Asked<typeof createAnalysis>['body'];
type Link = Asked<typeof linkSamples>['body'];
type Join = Asked<typeof joinSamples>['body'];

interface Stores {
  database: Database;
  samples: Samples;
  sampleFacts: SampleFacts;
  sampleCommands: SampleCommands;
  sampleEvents: SampleEvents;
}

interface Member {
  /** In words. */
  role: string;
  /**
   * Set for the members of a trio or a pair only. Those of a joint analysis have just a numbered
   * role, and so leave no entry in the `members` fact.
   */
  key?: MemberRole;
  sample: LocalSample;
}

/**
 * With no name given, a trio whose child is called "Sample_17" becomes "Trio_17": the prefix here
 * replaces a leading "Sample_" of the first member.
 */
const NAME_STARTS = { TRIO: 'Trio_', PAIR: 'Pair_', JOINT: 'Joint_', MULTI: 'Joint_' };

/** What the first of joined samples keeps to itself: its people's work, and what may be its owner's alone. */
const UNSHARED: Partial<Facts> = {
  assignment: undefined,
  reviewAssignment: undefined,
  targetManagedFileId: undefined,
  members: undefined,
};

/** Makes samples that no file was opened for: those that users describe, and those that take in existing ones. */
export class Submissions {
  private readonly stores: Stores;

  constructor(stores: Stores) {
    this.stores = stores;
  }

  create(caller: Caller, submission: Submission, publicId: string): LocalSample {
    const { analysisName, projectName, sampleSexType, samplePhenotype, enrichment, organizationIds, ...facts } =
      submission;
    // The result is not used: the call is there for its check, and has to come before `make`
    // writes anything. `make` itself skips ids that are not among the caller's organizations
    // without a word.
    for (const id of organizationIds ?? []) ownerWithin(caller, id);
    return this.make(caller, publicId, caller.id, organizationIds ?? [], {
      ...facts,
      name: analysisName,
      project: projectName || undefined,
      sequencingId: facts.sequencingId || undefined,
      target: enrichment || undefined,
      targetManagedFileId: facts.targetManagedFileId || undefined,
      sex: sampleSexType,
      phenotype: samplePhenotype?.description || undefined,
      phenotypeHO: samplePhenotype?.hpos ?? [],
      labels: facts.labels ?? [],
    });
  }

  /** The members stay as they are. Their files, also those that they get later, are found below their names. */
  link(caller: Caller, link: Link, publicId: string): LocalSample {
    // `membersOf` puts the child, or the normal sample of a pair, first. The default name and
    // project are taken from that member, so the order there matters.
    return this.stores.database.atomically(() => {
      const members = this.membersOf(caller, link);
      const [first] = members;
      const { name, projectName, sequencingId, target, experimentType } = link;
      const facts = {
        name: name || NAME_STARTS[experimentType] + (first?.sample.name.replace(/^Sample_/, '') ?? ''),
        project: projectName || (first && this.stores.sampleFacts.of(first.sample).project),
        sequencingId: sequencingId || undefined,
        target: target || undefined,
        experimentType,
        members: Object.fromEntries(members.flatMap(({ key, sample }) => (key ? [[key, sample.id]] : []))),
      };
      // Each file is copied with a new place below its member's folder, so equal file names in two
      // members do not meet. The members' own file entries are left untouched.
      const files = members.flatMap((member) =>
        member.sample.files.map((file) => ({ ...file, place: placeBelow(folderOf(member), member.sample, file) })),
      );
      const made = this.combine(caller, publicId, members, facts, files);
      // The folder has to be the same as for the files above, or a member's later files would be
      // found apart from its earlier ones.
      for (const member of members) this.stores.samples.follow(made, member.sample, folderOf(member));
      const text = members.map(({ role, sample }) => `${role} ${sample.name}`).join(', ');
      this.stores.sampleEvents.add(caller, made, 'analyze_created', `Linked: ${text}.`);
      return made;
    });
  }

  join(caller: Caller, { ids, newName, target, removeSources }: Join, publicId: string): LocalSample {
    const { database, samples, sampleFacts, sampleCommands, sampleEvents } = this.stores;
    // The order counts: the members are checked, the joined sample is made, its holders are
    // compared with those of the sources, and only then are the sources removed.
    return database.atomically(() => {
      const members = ids.map((id, index) => ({ role: `sample ${index + 1}`, sample: samples.get(caller, id) }));
      this.refuseUnfit(members);
      const [first, ...others] = members.map(({ sample }) => sampleFacts.of(sample));
      if (!first) throw new HttpError(400, 'Choose the samples to join.');
      const known = joinedFacts(first, others);
      // `UNSHARED` is spread after the known facts so that its undefined values win over the first
      // sample's. An empty new name or target falls back to the first sample's.
      const facts = { ...known, ...UNSHARED, name: newName || known.name, target: target || known.target };
      const made = this.combine(caller, publicId, members, facts, joinedFiles(members));
      // It needs the holders of the finished sample, so it can only run after `combine`. If it
      // throws, `atomically` has to undo what was made.
      if (removeSources) this.checkNobodyLoses(members, made);
      const names = members.map(({ sample }) => sample.name).join(', ');
      sampleEvents.add(caller, made, 'merge', `Joined from ${names}.`);
      audit(database, caller, { type: 'SAMPLE_JOINED', subject: { type: 'SAMPLE', id: made.id } });
      if (removeSources)
        for (const { sample } of members) sampleCommands.remove(caller, sample, `Joined into ${made.name}.`);
      return made;
    });
  }

  /** A colleague who does not get the joined sample must not lose their own to it. */
  private checkNobodyLoses(members: Member[], made: LocalSample): void {
    const { samples, sampleFacts } = this.stores;
    // Owners and organizations are compared as one set of ids. A source held by 5 and 12 passes if
    // the joined sample is held by 7 and 12, since they share 12. If the joined sample is held by
    // 7 alone, the sets are disjoint and the join is refused.
    const holdersOf = (sample: LocalSample) =>
      new Set([samples.ownerOf(sample), ...sampleFacts.holdersOf(sample).organizations.map(({ id }) => id)]);
    for (const { sample } of members) {
      if (!holdersOf(sample).isDisjointFrom(holdersOf(made))) continue;
      throw new HttpError(
        403,
        `"${sample.name}" belongs to somebody who would not see the joined sample. Join them without removing the sources.`,
      );
    }
  }

  private membersOf(caller: Caller, link: Link): Member[] {
    const member = (role: string, id: string | number, key?: MemberRole): Member => {
      return { role, key, sample: this.stores.samples.get(caller, id) };
    };
    // The roles must differ within one list, because `refuseUnfit` tells two entries apart by
    // them. Hence the numbers in "sample 1" and "sample 2".
    const members =
      link.experimentType === 'TRIO'
        ? [
            member('child', link.childId, 'child'),
            member('mother', link.motherId, 'mother'),
            member('father', link.fatherId, 'father'),
          ]
        : link.experimentType === 'PAIR'
          ? [member('normal', link.wildId, 'wild'), member('tumour', link.modifiedId, 'modified')]
          : link.sampleIds.map((id, index) => member(`sample ${index + 1}`, id));
    this.refuseUnfit(members);
    return members;
  }

  private refuseUnfit(members: Member[]): void {
    for (const { role, sample } of members) {
      if (sample.deletedDate) throw new HttpError(409, `"${sample.name}" has been removed. Restore it first.`);
      // Compares the ids of the samples found, not those asked for, as a sample can be asked for
      // by a number or a string. An entry does not match itself, because its own role is the same.
      const twin = members.find((other) => other.sample.id === sample.id && other.role !== role);
      if (twin) throw new HttpError(400, `"${sample.name}" is chosen twice, as ${role} and as ${twin.role}.`);
    }
    // Asked once for all members rather than one by one. A single member without a file is enough
    // to refuse the whole request.
    const empty = this.stores.samples.emptyOnes(members.map(({ sample }) => sample.id));
    const without = members.find(({ sample }) => empty.includes(sample.id));
    if (without) throw new HttpError(409, noFileText(without.sample.name));
  }

  /** It belongs to those who have all of its members: to nobody else, and an opened file stays on its computer. */
  private combine(
    caller: Caller,
    publicId: string,
    members: Member[],
    facts: Partial<Facts>,
    files: SampleFile[],
  ): LocalSample {
    const { samples, sampleFacts } = this.stores;
    // One local member makes the whole result local: it then belongs to the local owner and is
    // shared with no organization, whatever the other members allow.
    const isLocal = members.some(({ sample }) => samples.ownerOf(sample) === LOCAL_OWNER_ID);
    const holders = members.map(({ sample }) => sampleFacts.holdersOf(sample).organizations.map(({ id }) => id));
    // For a caller in organizations 12 and 13, one member held by both and another held by 12
    // alone leave only 12. Organizations that the caller is not in are never considered, even if
    // they hold every member.
    const common = caller.organizations.filter(({ id }) => holders.every((ids) => ids.includes(id)));
    return this.make(
      caller,
      publicId,
      isLocal ? LOCAL_OWNER_ID : caller.id,
      isLocal ? [] : common.map(({ id }) => id),
      facts,
      files,
    );
  }

  /**
   * The one place where samples are written here. The sample comes first, since facts, event,
   * audit entry and sharing all refer to it. It opens its own `atomically` because `create` calls
   * it without one, while for `link` and `join` it runs within theirs.
   */
  private make(
    caller: Caller,
    publicId: string,
    ownerId: number,
    organizationIds: number[],
    facts: Partial<Facts> & { name?: string; experimentType?: ExperimentType },
    files: SampleFile[] = [],
  ): LocalSample {
    const { database, samples, sampleFacts, sampleCommands, sampleEvents } = this.stores;
    return database.atomically(() => {
      const sample = samples.create(ownerId, publicId, facts.name ?? '', files);
      sampleFacts.enter(caller, sample, facts);
      sampleEvents.add(caller, sample, 'sample_created');
      audit(database, caller, { type: 'SAMPLE_CREATED', subject: { type: 'SAMPLE', id: sample.id } });
      // Sharing goes by the organization's name, which is why the caller's organizations are
      // walked instead of the ids.
      for (const { id, name } of caller.organizations) {
        if (organizationIds.includes(id)) sampleCommands.share(caller, sample, name);
      }
      return sample;
    });
  }
}

/** They are runs of one patient. What the first does not tell comes from the next, but for the day that it was collected. */
function joinedFacts(first: Facts, others: Facts[]): Facts {
  // The order of the runs decides: for sex, diagnosis and the like the first told value wins.
  // Fields not listed below stay the first run's, even where they are empty.
  const runs = [first, ...others];
  const told = <Name extends keyof Facts>(name: Name) => runs.map((run) => run[name]).find(isTold) ?? first[name];
  // The date and its "not applicable" mark are taken from the same run. Chosen separately, they
  // could contradict each other.
  const born = runs.find((run) => run.dateOfBirth || run.dateOfBirthNotApplicable);
  return {
    ...first,
    sex: told('sex'),
    affected: told('affected'),
    dateOfBirth: born?.dateOfBirth,
    dateOfBirthNotApplicable: born?.dateOfBirthNotApplicable,
    diagnosis: told('diagnosis'),
    phenotype: told('phenotype'),
    phenotypeHO: runs.flatMap(({ phenotypeHO }) => phenotypeHO),
    reportedGeographicOrigin: told('reportedGeographicOrigin'),
  };
}

/** Two patients' files may have one name. */
function joinedFiles(members: Member[]): SampleFile[] {
  const taken = new Set<string>();
  return members.flatMap(({ sample }) =>
    sample.files.map((file) => {
      let place = placeIn(sample, file) || nameOf(file);
      // If samples A and B both have "run.vcf", the second becomes "B_run.vcf", and another clash
      // would give "B_B_run.vcf". The place grows with every turn, so the loop ends. Slashes in
      // the sample's name are replaced, or the prefix would add folders.
      while (taken.has(place)) place = `${sample.name.replaceAll('/', '_')}_${place}`;
      taken.add(place);
      return { ...file, place };
    }),
  );
}
