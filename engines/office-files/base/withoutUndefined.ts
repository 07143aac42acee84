type WithoutUndefined<Fields> = {
  [Key in keyof Fields as undefined extends Fields[Key] ? never : Key]: Fields[Key]
} & {
  [Key in keyof Fields as undefined extends Fields[Key] ? Key : never]?: Exclude<
    Fields[Key],
    undefined
  >
}

/**
 * For the few kinds of records that a deck has thousands of: made field by field they take a fifth of the time of
 * `withoutUndefined`.
 */
export type Mutable<Fields> = { -readonly [Key in keyof Fields]: Fields[Key] }

/** Fields that are still to go through `withoutUndefined`, together with others. */
export type MaybeUndefined<Fields> = { readonly [Key in keyof Fields]: Fields[Key] | undefined }

/** Leaves out what has no value: records say "inherit" by an absent field. */
export function withoutUndefined<Fields extends object>(fields: Fields): WithoutUndefined<Fields> {
  // A third of a deck's records are whole, and need no copy.
  for (const key in fields) if (fields[key] === undefined) return presentFields(fields)
  return fields
}

function presentFields<Fields extends object>(fields: Fields): WithoutUndefined<Fields> {
  const present: Record<string, unknown> = {}
  for (const key in fields) if (fields[key] !== undefined) present[key] = fields[key]
  return present as WithoutUndefined<Fields>
}
