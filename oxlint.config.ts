import { defineConfig, type OxlintOverride } from 'oxlint';

/** The page's folders from the ground up. Each may import those that stand before it. */
const page = [
  'frame',
  'query',
  'table',
  'notebook',
  'hub-and-docs',
  'tools',
  'samples',
  'genome',
  'transcript-viewer',
  'submission',
  'acmg',
  'genes-and-lists',
  'variant',
  'accounts',
  'sample-page',
  'local-files',
  'workspace',
  'mockups',
  'app',
];

/**
 * The backend's folders from the ground up. Each names the ones that it may import, and only such as stand before it. Its
 * own inner folders stand there too where they import each other.
 */
const backend = {
  http: [],
  database: ['http'],
  account: ['http', 'database'],
  administration: ['http', 'database', 'account'],
  documents: ['http'],
  drive: ['http'],
  home: ['http', 'database'],
  reader: ['http'],
  presets: ['http', 'database', 'account'],
  'managed-files': ['http', 'database', 'account'],
  reports: ['http', 'database', 'account', 'reader', 'managed-files'],
  tables: ['http'],
  genes: ['http', 'tables', 'browser-data'],
  places: ['http', 'genes'],
  files: [
    'http',
    'database',
    'account',
    'reader',
    'tables',
    'genes',
    'annotations',
    'bed',
    'compression',
    'imports',
    'parquet',
    'vcf',
  ],
  hub: ['http', 'database', 'account', 'tables', 'genes', 'files'],
  samples: ['http', 'database', 'account', 'reader', 'files'],
  workspaces: ['http', 'database', 'account', 'samples'],
  'local-files': ['http', 'database', 'account', 'files', 'home', 'samples', 'workspaces'],
  jobs: ['http', 'database', 'account', 'files', 'samples'],
  genome: ['http', 'database', 'account', 'tables', 'genes', 'files', 'samples'],
  acmg: ['http', 'database', 'account', 'genes', 'samples'],
  lists: ['http', 'database', 'account', 'genes'],
  tools: ['http', 'files', 'genes', 'acmg'],
  variants: ['http', 'database', 'account', 'tables', 'genes', 'files', 'samples', 'genome', 'acmg', 'lists'],
};

// The files that lie beside the backend's folders.
/** They join everything, and no folder imports them. */
const above = '{backend,main,reader-worker,routes,settings,stores}.ts';
/** Every folder may import them, `http` too, and so may the host. */
const below = '{data-file,process-lock,running-services,scratch-folder,terminal-writer}.ts';

const refuse = (
  files: string[],
  pattern: { regex: string } | { group: string[] },
  message = 'Imports run one way: see CONTRIBUTING.md.',
): OxlintOverride => ({
  files,
  rules: { 'no-restricted-imports': ['error', { patterns: [{ ...pattern, message }] }] },
});

export default defineConfig({
  plugins: ['typescript', 'unicorn', 'oxc', 'import'],
  categories: { correctness: 'error' },
  rules: {
    eqeqeq: ['error', 'always', { null: 'ignore' }],
    'no-unused-expressions': ['error', { allowTaggedTemplates: true }],
    'prefer-const': 'error',
    'import/no-cycle': ['error', { ignoreTypes: false }],
    'oxc/no-barrel-file': 'error',
    'typescript/no-explicit-any': 'error',
    'typescript/no-non-null-assertion': 'error',
    'typescript/no-unnecessary-type-assertion': 'error',
    'typescript/unbound-method': ['error', { ignoreStatic: true }],
    'typescript/no-floating-promises': [
      'error',
      {
        allowForKnownSafeCalls: [{ from: 'package', package: 'node:test', name: ['test', 'describe', 'it', 'suite'] }],
      },
    ],
  },
  // Of several that fit a file the last one counts.
  overrides: [
    refuse(['backend/**', 'renderer/**'], { regex: '' }, 'Give this file or folder its place in oxlint.config.ts.'),
    // Any other file beside the folders would be a way around their order: it exports nothing that one could import.
    {
      files: ['{backend,renderer}/*.ts'],
      excludeFiles: ['**/*.fixture.ts', `backend/${above}`, `backend/${below}`],
      rules: { 'import/no-named-export': 'error', 'import/no-default-export': 'error' },
    },
    refuse(['renderer/*-main.ts', 'renderer/*.{test,fixture}.ts'], { regex: '^(\\.\\./)+backend/' }),
    refuse(['shared/**'], { regex: '^(\\.\\./)+(backend|bridge|main|renderer|shell)/|^@angular/' }),
    ...page.map((folder, place) =>
      refuse([`renderer/${folder}/**`], { regex: `^(\\.\\./)+(${['backend', ...page.slice(place + 1)].join('|')})/` }),
    ),
    ...Object.entries(backend).map(([folder, lower]) =>
      refuse([`backend/${folder}/**`], {
        group: [
          '../**/[a-z]*/*',
          `../**/${above}`,
          ...lower.map((name) => `!**/${name}/**`),
          // Only routes.ts imports routes.
          '**/*-routes.ts',
        ],
      }),
    ),
    refuse([`backend/${below}`], { group: ['./**/[a-z]*/*', `./${above}`, '!./http/**'] }),
    refuse([`backend/${above}`, 'backend/**/*.{test,fixture}.ts', 'bridge/**', 'main/**', 'shell/**'], {
      regex: '^(\\.\\./)+renderer/',
    }),
  ],
});
