import { Schema } from "effect"

/** What happens to an entry, as people tell it. */
export const ChangeAction = Schema.Literals([
  "create",
  "edit",
  /** Another file comes in its place. */
  "replace",
  "delete",
  "trash",
  "move",
  "copy",
  /** Moved within its folder. */
  "rename",
  /** Copied within its folder. */
  "duplicate",
  /** Permissions or times. */
  "set_attributes"
])
export type ChangeAction = typeof ChangeAction.Type

export const ChangeNoun = Schema.Literals(["file", "folder", "link", "item"])
/** What one or several entries are called together. */
export type ChangeNoun = typeof ChangeNoun.Type

export const ChangePlace = Schema.Struct({
  /** Such as "~/Documents/Taxes"; a long one is cut in its middle. */
  displayPath: Schema.String,
  /** The home and its desktop have names of their own. */
  kind: Schema.Literals(["home", "desktop", "folder"])
})
export type ChangePlace = typeof ChangePlace.Type

export const ChangePlaces = Schema.Struct({
  /** The folder, or the one that holds them all. */
  ...ChangePlace.fields,
  /** More than one when the changes lie in different folders below. */
  folderCount: Schema.Number
})
export type ChangePlaces = typeof ChangePlaces.Type

/** Like changes as one: "Delete 3 files in ~/Downloads". */
export const TitleLine = Schema.Struct({
  action: ChangeAction,
  noun: ChangeNoun,
  count: Schema.Number,
  /** Only when the line is about one entry. */
  name: Schema.NullOr(Schema.String),
  newName: Schema.NullOr(Schema.String),
  place: ChangePlaces,
  /** Where the entries come from, for what moves or copies them. */
  from: Schema.NullOr(ChangePlaces),
  /** Files that the line's folders hold, and that share their fate. */
  innerFileCount: Schema.Number
})
export type TitleLine = typeof TitleLine.Type

/** What a change set does, in a few lines. The page chooses the words. */
export const ChangeTitle = Schema.Struct({
  changes: Schema.Array(TitleLine),
  /** Changes that no line is about. */
  otherChanges: Schema.NullOr(Schema.Struct({ count: Schema.Number }))
})
export type ChangeTitle = typeof ChangeTitle.Type

/** As it is filed with the changes, for their undo. */
export const FiledChangeTitle = Schema.fromJsonString(ChangeTitle)
