import { MAX_NAME_LENGTH } from "./credentialFields.ts"

/** The first of "harbour_mail", "harbour_mail_2" and so on that is not taken, in whatever case. */
export function toUniqueSlug(title: string, fallback: string, taken: readonly string[]): string {
  const takenNames = new Set(taken.map((name) => name.toLowerCase()))
  const base = slugify(title, fallback).slice(0, MAX_NAME_LENGTH)
  let name = base
  for (let count = 2; takenNames.has(name); count++) {
    const ending = `_${count}`
    name = base.slice(0, MAX_NAME_LENGTH - ending.length) + ending
  }
  return name
}

/** In lower case, with nothing but letters without accents, digits and single underscores. */
export const slugify = (text: string, fallback: string): string =>
  text
    .normalize("NFKD")
    .replaceAll(/\p{M}/gu, "")
    .toLowerCase()
    .replaceAll(/[^a-z\d]+/g, "_")
    .replaceAll(/^_|_$/g, "") || fallback
