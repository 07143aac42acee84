/*
 * Condenses changes into a few title lines, choosing between exact places and plain actions by the
 * room there is. toTitle first tries with all lines, and gives one up if folders that aren't open
 * would go unmentioned. Texts and places come from the shared helpers, so names here look as they
 * do in the folder lines.
 */
import type { ChangeTitle, TitleLine } from "#shared/desktop/computer-access/ChangeTitle.ts"
import type { Change } from "./Change.ts"
import { type ToPlace, toPlaces } from "./places.ts"
import { isShownInFull, toShownName } from "./shownText.ts"

/** With the line that counts all other changes, and the one about folders that aren't open. */
export const MAX_TITLE_LINES = 4

export interface Title extends ChangeTitle {
  /** 0 when the lines name each folder that the person has not opened. */
  readonly outsideFolderCount: number
}

type Group = readonly Change[]

interface Groupings {
  /** Each of one folder, or of one on either side. */
  readonly byPlace: readonly Group[]
  readonly byAction: readonly Group[]
}

/** Of changes that lie in none of the others. */
export function toTitle(changes: readonly Change[], toPlace: ToPlace): Title {
  const groupings = {
    byPlace: [
      ...Map.groupBy(changes, ({ action, folder, sourceFolder }) =>
        [action, folder, sourceFolder].join("\0")
      ).values()
    ],
    byAction: [...Map.groupBy(changes, ({ action }) => action).values()]
  }
  const title = toTitleLines(groupings, MAX_TITLE_LINES, toPlace)
  const outsideFolders = new Set(changes.flatMap((change) => change.outsideFolders))
  // A place that merges several folders shows just their holder, so it doesn't count as naming any
  // of them.
  const namedPaths = new Set(
    title.changes
      .flatMap(({ place, from }) => (from === null ? [place] : [place, from]))
      .filter(({ folderCount }) => folderCount === 1)
      .map(({ displayPath }) => displayPath)
  )
  // A path cut in its middle could stand for more than one folder, so it doesn't count as named
  // even when the texts match.
  const areNamed =
    outsideFolders.size <= namedPaths.size &&
    Array.from(outsideFolders, toPlace).every(
      ({ displayPath }) => isShownInFull(displayPath) && namedPaths.has(displayPath)
    )
  if (areNamed) return { ...title, outsideFolderCount: 0 }
  // Built again with three lines, so that the line about folders stays within the limit. The count
  // covers all outside folders, including those that a line names.
  return {
    ...toTitleLines(groupings, MAX_TITLE_LINES - 1, toPlace),
    outsideFolderCount: outsideFolders.size
  }
}

/** As exact as the room allows. */
function toTitleLines(
  { byPlace, byAction }: Groupings,
  room: number,
  toPlace: ToPlace
): ChangeTitle {
  // Five places with two actions don't fit in four lines, so two lines by action are shown
  // instead.
  const groups = byPlace.length <= room ? byPlace : byAction
  // The last line is kept for the count of the rest: six groups with room for four show three.
  const shown = groups.length <= room ? groups : groups.slice(0, room - 1)
  // Counts changes, not groups.
  const otherCount = groups.slice(shown.length).flat().length
  return {
    changes: shown.map((group) => toTitleLine(group, toPlace)),
    otherChanges: otherCount === 0 ? null : { count: otherCount }
  }
}

function toTitleLine(group: Group, toPlace: ToPlace): TitleLine {
  const first = group[0]!
  // Names are given for a group of one; a larger group has just its count.
  const only = group.length === 1 ? first : null
  const sources = group.flatMap(({ sourceFolder }) => sourceFolder ?? [])
  return {
    action: first.action,
    noun: toCommonNoun(group),
    count: group.length,
    name: only && toShownName(only.name),
    newName: only?.newName ? toShownName(only.newName) : null,
    place: toPlaces(
      group.map(({ folder }) => folder),
      toPlace
    ),
    from: sources.length === 0 ? null : toPlaces(sources, toPlace),
    innerFileCount: group.reduce((sum, { innerFileCount }) => sum + innerFileCount, 0)
  }
}

export function toCommonNoun(changes: readonly Change[]): Change["noun"] {
  // Mixed nouns, or no changes at all, give "item".
  const nouns = new Set(changes.map(({ noun }) => noun))
  const [first = "item"] = nouns
  return nouns.size === 1 ? first : "item"
}
