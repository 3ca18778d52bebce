export interface MultiselectOption {
  id: string;
  label: string;
  email?: string;
  avatar?: string;
  /** Typed by the user; not in the directory. */
  isNew?: true;
}

const NAMES = [
  'Amara Lindholm',
  'Bruno Castellan',
  'Chiara Novak',
  'Dmitri Oyelaran',
  'Elif Sandberg',
  'Farid Moreau',
  'Greta Halloran',
  'Hugo Petrescu',
  'Ines Takahashi',
  'Jonas Abebe',
  'Katya Ferreira',
  'Liam Vancura',
];

const DIRECTORY: readonly MultiselectOption[] = NAMES.map((label, index) => {
  const id = String(index + 1);
  const email = `${label.toLowerCase().replace(' ', '.')}@example.org`;
  return { id, label, email, ...(index < 3 && { avatar: `https://pictures.example.org/${id}.png` }) };
});

const sameText = (a: string, b: string) => a.toLowerCase() === b.toLowerCase();

/** The text counts as typed: a blank finds every full name. */
export function searchPeople(text: string): MultiselectOption[] {
  const wanted = text.toLowerCase();
  return DIRECTORY.filter(({ label, email = '' }) => `${label}\n${email}`.toLowerCase().includes(wanted));
}

export function exactMatch(options: readonly MultiselectOption[], text: string): MultiselectOption | undefined {
  return options.find(({ label }) => sameText(label, text));
}

export function newPerson(text: string, now = Date.now()): MultiselectOption | undefined {
  const label = text.trim();
  return label ? { id: `custom-${now}`, label, isNew: true } : undefined;
}

/** What the Enter key adds: the highlighted row, else whoever bears exactly this name, else the text itself. */
export function choiceOnEnter(options: readonly MultiselectOption[], highlighted: number, text: string) {
  return options[highlighted] ?? exactMatch(options, text) ?? newPerson(text);
}
