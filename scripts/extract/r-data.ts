// Reads R's saved data (bzip2 around XDR, version 2), as far as tables of texts and numbers need it.
import { execFileSync } from 'node:child_process';

/** A vector's items, and by name its attributes, an object's slots or a pair list's members. */
export interface RValue {
  text?: string;
  items: (RValue | number)[];
  named: Map<string, RValue>;
}

const TYPE = { symbol: 1, pairs: 2, text: 9, logical: 10, integer: 13, real: 14, texts: 16, list: 19, object: 25 };
const [NULL, REFERENCE] = [254, 255];
const [HAS_ATTRIBUTES, HAS_TAG] = [1 << 9, 1 << 10];
const MAGIC = 'RDX2\nX\n';

/** The saved variables, in `named`. */
export function readRData(path: string): RValue {
  const bytes = execFileSync('bzip2', ['-dc', path], { maxBuffer: 2 ** 30 });
  if (bytes.toString('latin1', 0, MAGIC.length) !== MAGIC) throw new Error(`${path} is not R data of version 2.`);
  // Three version numbers follow the magic.
  let offset = MAGIC.length + 12;
  const take = (length: number) => bytes.subarray(offset, (offset += length));
  const integer = () => take(4).readInt32BE();
  const vector = (item: () => RValue | number) => Array.from({ length: integer() }, item);
  const symbols: RValue[] = [];

  function read(): RValue {
    const flags = integer();
    const value: RValue = { items: [], named: new Map() };
    switch (flags & 0xff) {
      case NULL:
        return value;
      case REFERENCE:
        return symbols[(flags >> 8) - 1] ?? value;
      case TYPE.symbol:
        value.text = read().text;
        symbols.push(value);
        return value;
      case TYPE.pairs: {
        if (flags & HAS_ATTRIBUTES) read();
        const tag = (flags & HAS_TAG ? read().text : undefined) ?? '';
        value.named = new Map([[tag, read()], ...read().named]);
        return value;
      }
      case TYPE.text: {
        // A missing text has the length -1.
        const length = integer();
        if (length >= 0) value.text = take(length).toString();
        break;
      }
      case TYPE.logical:
      case TYPE.integer:
        value.items = vector(integer);
        break;
      case TYPE.real:
        value.items = vector(() => take(8).readDoubleBE());
        break;
      case TYPE.texts:
      case TYPE.list:
        value.items = vector(read);
        break;
      case TYPE.object:
        break;
      default:
        throw new Error(`${path} holds an R value of the unknown type ${flags & 0xff}.`);
    }
    if (flags & HAS_ATTRIBUTES) value.named = read().named;
    return value;
  }
  return read();
}

/** Follows slots, and the names of a list's items. */
export function member(value: RValue, ...names: string[]): RValue {
  return names.reduce((holder, name) => {
    const labels = holder.named.get('names');
    const inner = holder.named.get(name) ?? (labels && holder.items[textsOf(labels).indexOf(name)]);
    if (typeof inner !== 'object') throw new Error(`The R value has no "${name}".`);
    return inner;
  }, value);
}

export function textsOf({ items }: RValue): (string | undefined)[] {
  return items.map((item) => (typeof item === 'object' ? item.text : undefined));
}
