import { Schema } from "effect"

export const SaveFileResult = Schema.Union([
  Schema.TaggedStruct("Saved", { digest: Schema.String }),
  /** The file is not the one that was edited, and stays as it is. Null when it is gone. */
  Schema.TaggedStruct("Conflict", { digest: Schema.NullOr(Schema.String) })
])
export type SaveFileResult = typeof SaveFileResult.Type
