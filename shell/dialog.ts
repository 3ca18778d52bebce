// Native dialogs through zenity.
import { execFile, type ChildProcess } from 'node:child_process';
import { homedir } from 'node:os';
import { resolve } from 'node:path';
import { escapeMarkup } from './desktop-tools.ts';
import { hasDisplay } from './find-chromium.ts';

interface Parent {
  /** Keeps the user out of the window while the dialog is up. Resolves to what zenity needs to stay above it. */
  holdFor(dialog: Promise<unknown>): Promise<number | undefined>;
}

/**
 * The tuple's length tells the two call shapes apart: one element is options alone, two are a
 * parent window and options.
 */
type Call<Options> = [options: Options] | [parent: Parent, options: Options];

const CANCELLED = 1;
/**
 * Dialogs still running. Each is removed once its process has ended, so on exit only the remaining
 * ones are killed.
 */
const openDialogs = new Set<ChildProcess>();
process.once('exit', () => openDialogs.forEach((child) => child.kill()));

/** Resolves to what the dialog printed, or to nothing when it was cancelled. */
async function zenity<Options>(call: Call<Options>, toArguments: (options: Options) => string[]) {
  // A lone `[options]` is padded to `[undefined, options]`, so the parent is simply absent further
  // down.
  const [parent, options] = call.length === 2 ? call : [undefined, ...call];
  // The promise has to exist before the process does: the parent is given it first, and its reply
  // decides the arguments.
  const answer = Promise.withResolvers<string | undefined>();
  const parentId = await parent?.holdFor(answer.promise);
  const args = [...toArguments(options), ...(parentId ? ['--modal', `--attach=${parentId}`] : [])];

  const child = execFile('zenity', args, (error, output, complaint) => {
    openDialogs.delete(child);
    // Without a display zenity ends with the code of a cancelled dialog.
    const cancelled = error?.code === CANCELLED && (hasDisplay || !complaint);
    // Only the final line break is dropped, since a file name may contain others. A confirmed
    // message box gives an empty string, which stays distinct from the `undefined` of a cancelled
    // one.
    if (!error || cancelled) answer.resolve(cancelled ? undefined : output.replace(/\n$/, ''));
    else answer.reject(new Error(`The dialog could not be shown: ${complaint.trim() || error.message}`));
  });
  // The callback of `execFile` never runs before this line, so the entry is in the set by the time
  // it is deleted.
  openDialogs.add(child);
  return answer.promise;
}

function fileSelection({ title = '', filters = [] }: Pick<Electron.OpenDialogOptions, 'title' | 'filters'>): string[] {
  // Makes the pattern match either case of each letter: `mp3` becomes `*.[mM][pP]3`.
  const pattern = (extension: string) =>
    extension === '*'
      ? '*'
      : `*.${extension.replace(/[a-z]/gi, (letter) => `[${letter.toLowerCase()}${letter.toUpperCase()}]`)}`;
  return [
    '--file-selection',
    `--title=${title}`,
    ...filters.map(({ name, extensions }) => `--file-filter=${name} | ${extensions.map(pattern).join(' ')}`),
  ];
}

/** One button, or two of which the second cancels. */
function messageBox({
  type,
  title = '',
  message,
  detail,
  buttons = [],
  defaultId,
  icon,
}: Electron.MessageBoxOptions): string[] {
  // Zenity also reads backslash escapes.
  const escape = (text: string) => escapeMarkup(text).replaceAll('\\', '\\\\');
  // The bold tags are markup, so the texts around and inside them must be escaped one by one, not
  // the finished string.
  const text = detail ? `<b>${escape(message)}</b>\n\n${escape(detail)}` : escape(message);
  const kind =
    buttons.length > 1
      ? [
          '--question',
          `--ok-label=${buttons[0]}`,
          `--cancel-label=${buttons[1]}`,
          ...(defaultId === 1 ? ['--default-cancel'] : []),
        ]
      : [type === 'error' ? '--error' : '--info'];
  return [
    ...kind,
    `--title=${title}`,
    `--text=${text}`,
    ...(typeof icon === 'string' ? [`--window-icon=${icon}`] : []),
  ];
}

export const dialog = {
  async showOpenDialog(...call: Call<Electron.OpenDialogOptions>): Promise<Electron.OpenDialogReturnValue> {
    const path = await zenity(call, (options) => [
      ...fileSelection(options),
      ...(options.properties?.includes('openDirectory') ? ['--directory'] : []),
    ]);
    // Zenity is not asked for multiple selection, so there is at most one path. Empty output
    // counts as cancelled too.
    return { canceled: !path, filePaths: path ? [path] : [] };
  },

  async showSaveDialog(...call: Call<Electron.SaveDialogOptions>): Promise<Electron.SaveDialogReturnValue> {
    // A relative `defaultPath` such as `notes.txt` lands in the home folder, while an absolute one
    // is kept as it is.
    const path = await zenity(call, (options) => [
      ...fileSelection(options),
      '--save',
      '--confirm-overwrite',
      `--filename=${resolve(homedir(), options.defaultPath ?? '')}`,
    ]);
    return { canceled: !path, filePath: path ?? '' };
  },

  async showMessageBox(...call: Call<Electron.MessageBoxOptions>): Promise<Electron.MessageBoxReturnValue> {
    const { cancelId = 0 } = call.length === 2 ? call[1] : call[0];
    // Compared with `undefined` and not for truthiness, because confirming yields an empty string.
    return { response: (await zenity(call, messageBox)) === undefined ? cancelId : 0, checkboxChecked: false };
  },
};
