/*
 * Turns an icon's name into an SVG path, placed and scaled for the point and size a caller asks
 * for. Asking whether an icon exists and drawing it both go through the same synonyms and the same
 * table, so the two agree on every name. The name itself is never written into the markup, only
 * the path found under it.
 */
import { formatNumber } from "./formatNumber.ts"

/** Line drawings in a square of 24 units. */
const icons: Readonly<Record<string, string>> = {
  cloud: "M7 19a5 5 0 0 1-.6-9.96A6 6 0 0 1 18 8.6 5.2 5.2 0 0 1 17.4 19Z",
  database:
    "M4 6c0-1.7 3.6-3 8-3s8 1.3 8 3-3.6 3-8 3-8-1.3-8-3Zm0 0v12c0 1.7 3.6 3 8 3s8-1.3 8-3V6M4 12c0 1.7 3.6 3 8 3s8-1.3 8-3",
  disk: "M4 4h16v16H4ZM12 7.5a4.5 4.5 0 1 0 0 9 4.5 4.5 0 0 0 0-9Zm0 4v1M16.5 17.5h1",
  internet:
    "M12 3a9 9 0 1 0 0 18 9 9 0 0 0 0-18Zm0 0c2.4 2.4 3.6 5.4 3.6 9s-1.2 6.6-3.6 9c-2.4-2.4-3.6-5.4-3.6-9S9.6 5.4 12 3ZM3 12h18",
  server: "M4 4h16v6.5H4ZM4 13.5h16V20H4ZM7.5 7.2h.6M7.5 16.8h.6M11 7.2h5.5M11 16.8h5.5",
  user: "M12 11.5a4 4 0 1 0 0-8 4 4 0 0 0 0 8ZM4.5 20.5c.6-4 3.6-6 7.5-6s6.9 2 7.5 6Z",
  users:
    "M9 11.5a3.7 3.7 0 1 0 0-7.4 3.7 3.7 0 0 0 0 7.4ZM2.5 20c.5-3.6 3-5.4 6.5-5.4s6 1.8 6.5 5.4ZM15.5 4.4a3.7 3.7 0 0 1 0 6.8M17.5 14.9c2.3.7 3.7 2.4 4 5.1",
  file: "M6 3h8l4.5 4.5V21H6ZM14 3v4.5h4.5",
  folder: "M3 6h6.5l2 2.5H21V19H3Z",
  home: "M4 11l8-7 8 7v9.5h-5.5V14h-5v6.5H4Z",
  lock: "M5.5 10.5h13V20.5h-13ZM8 10.5V8a4 4 0 0 1 8 0v2.5",
  key: "M8 11.5a4.2 4.2 0 1 0 0 8.4 4.2 4.2 0 0 0 0-8.4ZM11 12.5l8.5-8.5M16 7.5l3 3",
  envelope: "M3 6h18v12.5H3ZM3 6.5l9 7 9-7",
  phone: "M7 3h10v18H7ZM11 18h2",
  globe:
    "M12 3a9 9 0 1 0 0 18 9 9 0 0 0 0-18ZM3 12h18M12 3c2.4 2.4 3.6 5.4 3.6 9s-1.2 6.6-3.6 9c-2.4-2.4-3.6-5.4-3.6-9S9.6 5.4 12 3Z",
  check: "M4.5 12.5l5 5L19.5 6.5",
  times: "M6 6l12 12M18 6L6 18",
  star: "M12 3.5l2.6 5.5 6 .8-4.4 4.2 1.1 6L12 17l-5.3 3 1.1-6L3.4 9.8l6-.8Z",
  heart:
    "M12 20C6 15.5 3.5 12.5 3.5 9a4.4 4.4 0 0 1 8.5-1.6A4.4 4.4 0 0 1 20.5 9c0 3.5-2.5 6.5-8.5 11Z",
  clock: "M12 3a9 9 0 1 0 0 18 9 9 0 0 0 0-18ZM12 7v5.5l3.5 2",
  search: "M10.5 4a6.5 6.5 0 1 0 0 13 6.5 6.5 0 0 0 0-13ZM15.5 15.5L20.5 20.5",
  code: "M8 7l-5 5 5 5M16 7l5 5-5 5M13.5 5l-3 14"
}

/**
 * Looked up once, not in a chain: each value has to be a key of the icons, or its synonym draws
 * nothing.
 */
const synonyms: Readonly<Record<string, string>> = {
  "hard-drive": "disk",
  mail: "envelope",
  house: "home",
  "magnifying-glass": "search",
  xmark: "times",
  person: "user",
  "circle-user": "user",
  "file-lines": "file",
  earth: "globe"
}

/**
 * The width is in units of the 24-unit square and shrinks with the icon: at a size of 12 the line
 * is 0.85 wide.
 */
const stroke =
  'fill="none" stroke="var(--_t)" stroke-width="1.7" stroke-linejoin="round" stroke-linecap="round"'

/**
 * Only own keys count, or a name such as "constructor" would find what all objects inherit.
 */
const resolve = (name: string): string => (Object.hasOwn(synonyms, name) ? synonyms[name]! : name)

export const hasIcon = (name: string): boolean => Object.hasOwn(icons, resolve(name))

/** An icon in the square that begins at a point, or nothing for a name that has none. */
export function renderIcon(name: string, left: number, top: number, size: number): string {
  const known = resolve(name)
  if (!Object.hasOwn(icons, known)) return ""
  // SVG applies the scale first and the shift after it, so left and top stay in the units of the
  // drawing. A size of 12 gives a scale of 0.5.
  const place = `translate(${formatNumber(left)} ${formatNumber(top)}) scale(${formatNumber(size / 24)})`
  return `<path ${stroke} transform="${place}" d="${icons[known]}"/>`
}
