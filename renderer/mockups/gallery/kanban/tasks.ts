/**
 * Describes columns, tasks and the new task form, and holds the demo data and the functions that
 * work on them. A Task joins common facts with one of three subjects, told apart by taskCategory;
 * taskHeading reduces each subject to a title and subtitle, and isFound builds its search on that.
 * toTask goes from the form to a full Task and makes up what the form does not ask for. The column
 * functions leave the given array untouched.
 */
export interface Column {
  id: string;
  title: string;
}

interface TaskFacts {
  id: string;
  /** The id of its column. */
  status: string;
  priority: 'Urgent' | 'Normal';
  /** Empty while nobody is assigned. */
  assignee: string;
  createdAt: Date;
  createdBy: string;
  notes?: string;
}

/**
 * Checking taskCategory narrows a task to its subject, so hgvs, for example, can be read only
 * after the check for "Variant".
 */
type TaskSubject =
  | { taskCategory: 'Sample'; name: string; project: string }
  | { taskCategory: 'Variant'; hgvs: string; genomicPosition: string }
  | { taskCategory: 'General'; title: string };

export type Task = TaskFacts & TaskSubject;
export type TaskCategory = Task['taskCategory'];

export interface NewTaskForm {
  category: TaskCategory;
  mainInput: string;
  priority: Task['priority'];
  assignee: string;
  status: string;
}

export const USERS = ['M. Hartley', 'J. Okafor', 'S. Lindqvist', 'R. Castellan', 'P. Novak'] as const;
/**
 * Both the owner of the "assigned to me" filter and the creator entered on new tasks.
 */
export const CURRENT_USER = USERS[0];

export const DEMO_COLUMNS: readonly Column[] = [
  { id: 'open', title: 'Open' },
  { id: 'extraction', title: 'Extraction' },
  { id: 'library-prep', title: 'Library Prep' },
  { id: 'sequencing', title: 'Sequencing' },
  { id: 'analysis', title: 'Analysis' },
  { id: 'done', title: 'Done' },
];

const DAY_MS = 24 * 60 * 60 * 1000;

/**
 * Takes the current time from the caller, so the same argument gives the same dates.
 */
export function demoTasks(now: number): Task[] {
  // Counts in steps of 24 hours: daysBack(2) lies 172,800,000 ms before now, and daysBack(0) is
  // now itself.
  const daysBack = (days: number) => new Date(now - days * DAY_MS);
  return [
    {
      id: 'tsk-001',
      taskCategory: 'Sample',
      status: 'extraction',
      priority: 'Urgent',
      createdAt: daysBack(2),
      assignee: USERS[0],
      createdBy: USERS[4],
      name: 'SMP-TMR-449',
      project: 'ONCO-Pnl',
      notes: 'Urgent request from Dr. Amara Quill.',
    },
    {
      id: 'tsk-002',
      taskCategory: 'Variant',
      status: 'analysis',
      priority: 'Normal',
      createdAt: daysBack(5),
      assignee: USERS[1],
      createdBy: USERS[4],
      hgvs: 'NM_007294.3:c.5266dupC',
      genomicPosition: 'chr17:43090905',
    },
    {
      id: 'tsk-003',
      taskCategory: 'General',
      status: 'open',
      priority: 'Normal',
      createdAt: daysBack(0),
      assignee: USERS[0],
      createdBy: USERS[0],
      title: 'Recalibrate Sequencer B',
      notes: 'Check with the service technician about last week’s optics error.',
    },
    {
      id: 'tsk-004',
      taskCategory: 'Variant',
      status: 'open',
      priority: 'Urgent',
      createdAt: daysBack(1),
      assignee: '',
      createdBy: USERS[1],
      hgvs: 'NM_000256.3:c.1504C>T',
      genomicPosition: 'chr11:47352342',
    },
    {
      id: 'tsk-005',
      taskCategory: 'Sample',
      status: 'sequencing',
      priority: 'Normal',
      createdAt: daysBack(7),
      assignee: USERS[3],
      createdBy: USERS[3],
      name: 'SMP-SLV-011',
      project: 'WGS-Pop',
    },
  ];
}

/**
 * There is no default case, so a further category without a case here fails to compile.
 */
export function taskHeading(task: Task): { title: string; subtitle?: string } {
  switch (task.taskCategory) {
    case 'Variant':
      // An empty text gets the fallback too, which ?? would let through.
      return { title: task.hgvs || 'Unknown Variant', subtitle: task.genomicPosition };
    case 'Sample':
      return { title: task.name || 'Unknown Sample', subtitle: task.project };
    case 'General':
      return { title: task.title || 'Untitled Task' };
  }
}

/** Notes, positions and creators are not searched. */
export function isFound(task: Task, text: string): boolean {
  const wanted = text.toLowerCase();
  const { title, subtitle = '' } = taskHeading(task);
  // Only a sample's subtitle, its project, counts, so "onco" finds the project "ONCO-Pnl" while
  // "chr17" finds nothing.
  const searched = [task.id, task.assignee, title, task.taskCategory === 'Sample' ? subtitle : ''];
  // An empty search is contained in every text and therefore finds all tasks. Blanks count: "onco
  // " with one at the end finds none of the demo tasks.
  return searched.some((value) => value.toLowerCase().includes(wanted));
}

/** Here the system would look up the subtitle. */
export function toTask({ category, mainInput, ...facts }: NewTaskForm): Task {
  // category and mainInput are taken out first, so facts adds just priority, assignee and status.
  // Ids are unique only by chance: six characters out of 36 give about 2.2 billion of them.
  const task = { id: `tsk-${randomId(6)}`, createdAt: new Date(), createdBy: CURRENT_USER, ...facts };
  switch (category) {
    case 'Sample':
      return { ...task, taskCategory: category, name: mainInput, project: `PRJ-${randomInteger(1000, 9999)}` };
    case 'Variant': {
      const genomicPosition = `chr${randomInteger(1, 22)}:${randomInteger(0, 99_999_999)}`;
      return { ...task, taskCategory: category, hgvs: mainInput, genomicPosition };
    }
    case 'General':
      return { ...task, taskCategory: category, title: mainInput };
  }
}

/** A new column goes in before the last one. */
export function withColumn(columns: readonly Column[], title: string): Column[] {
  // Position -1 inserts before the last element: with six columns the new one gets index 5 and the
  // last moves to 6. A blank title adds nothing and returns a plain copy.
  return title.trim() ? columns.toSpliced(-1, 0, { id: `col-${randomId(5)}`, title: title.trim() }) : [...columns];
}

/** The first and the last column keep their places. */
export function canSwap(columns: readonly Column[], ...places: readonly number[]): boolean {
  // With six columns, places 1 to 4 pass. With fewer than three columns no place does.
  return places.every((place) => place > 0 && place < columns.length - 1);
}

export function swapped(columns: readonly Column[], place: number, other: number): readonly Column[] {
  const [column, otherColumn] = [columns[place], columns[other]];
  // A refused swap returns the array it was given, so a caller can recognise it by identity.
  if (!column || !otherColumn || !canSwap(columns, place, other)) return columns;
  // Both columns were read beforehand, because after the first replacement one of them is missing:
  // swapping 1 and 2 turns "ope ext lib" into "ope lib lib" and then "ope lib ext".
  return columns.with(place, otherColumn).with(other, column);
}

function randomId(length: number): string {
  // In base 36 the numbers 0 to 35 are each one character, 0 to 9 and then a to z, so the text has
  // exactly the wanted length.
  return Array.from({ length }, () => randomInteger(0, 35).toString(36)).join('');
}

function randomInteger(least: number, greatest: number): number {
  // Both ends can come up: for 1 and 22 the rounded product is 0 to 21, and adding 1 gives 1 to
  // 22. Without the + 1 the greatest number would never appear.
  return least + Math.floor(Math.random() * (greatest - least + 1));
}
