import { Schema } from "effect"
import { UndoEnd } from "../files-layer/ApplyRecords.ts"
import { ChangeTitle } from "./ChangeTitle.ts"

/** Whether what a tool call did to people's folders can be taken back. */
export const UndoStatus = Schema.Struct({ ...UndoEnd.fields })
export type UndoStatus = typeof UndoStatus.Type

/** A tool call of a chat that has changed something. */
export const UndoRow = Schema.Struct({
  toolCallId: Schema.String,
  ...UndoStatus.fields,
  /** It may come a moment after the row. */
  title: Schema.optionalKey(ChangeTitle),
  /** From 0 to 1, while a long undo is under way. */
  undoneShare: Schema.optionalKey(Schema.Number)
})
export type UndoRow = typeof UndoRow.Type

export const UndoResult = Schema.Union([
  Schema.Struct({
    type: Schema.Literal("undone"),
    /** Entries that the call has moved to the Trash. They stay there. */
    trashedCount: Schema.Number
  }),
  /** Nothing was taken back: somebody has changed these entries since. */
  Schema.Struct({
    type: Schema.Literal("changed"),
    /** As people are shown them, and only the first. */
    paths: Schema.Array(Schema.String),
    changedCount: Schema.Number
  }),
  /** All was taken back but these entries. */
  Schema.Struct({
    type: Schema.Literal("incomplete"),
    /** As people are shown them, and only the first. */
    paths: Schema.Array(Schema.String),
    leftCount: Schema.Number
  }),
  /** Null when there is nothing to say. */
  Schema.Struct({ type: Schema.Literal("not_undoable"), status: Schema.NullOr(UndoStatus) }),
  Schema.Struct({ type: Schema.Literal("failed") })
])
export type UndoResult = typeof UndoResult.Type

/** Nobody is signed in who may take changes back here. */
export class ChangeSetUndoRejected extends Schema.TaggedError<ChangeSetUndoRejected>()(
  "ChangeSetUndoRejected",
  { reason: Schema.Literal("not_allowed") }
) {}
