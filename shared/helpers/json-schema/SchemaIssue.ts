/** One thing that is wrong with a value. */
export interface SchemaIssue {
  /** The names from the root to the value that is wrong. */
  readonly path: readonly string[]
  /** The rule of the schema that it breaks. */
  readonly keyword: string
  /** What that rule asks for: 3 where a text needs three letters. */
  readonly expected: unknown
  /** With `required`, the name of what is missing. */
  readonly missing: string | undefined
  /** In words for developers, or in those of the schema's `errorMessage`. */
  readonly message: string
  readonly isAuthored: boolean
}
