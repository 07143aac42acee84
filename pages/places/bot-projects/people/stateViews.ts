/*
 * Turns the state and status of a lead or a bot into a face and a word. Both exported functions go
 * through viewOf and differ in what they pass for a missing status.
 */
import type { KivetTile, Project } from "../../../bots/projects/index.ts"

export interface StateWords {
  readonly working: string
  readonly waiting: string
  readonly asleep: string
  readonly quiet: string
}

/** How somebody is doing, as a face and a word show it. */
export interface StateView {
  readonly avatarState: "working" | "needs" | "asleep" | "idle"
  readonly word: string | null
}

const viewOf = (
  state: StateView["avatarState"],
  status: string | null,
  words: StateWords
): StateView => {
  switch (state) {
    case "working":
      return { avatarState: state, word: words.working }
    case "needs":
      return { avatarState: state, word: words.waiting }
    case "asleep":
      return { avatarState: state, word: words.asleep }
    default:
      // Only here does the status show; the other states have fixed words. It may be null, and
      // then there is no word.
      return { avatarState: "idle", word: status }
  }
}

export const leadStateView = (
  { state, status }: Pick<Project["lead"], "state" | "status">,
  words: StateWords
): StateView => viewOf(state, status, words)

/**
 * Without an activity a bot counts as idle, and a missing status becomes the quiet word. An idle
 * lead without a status gets null instead.
 */
export const kivetStateView = (
  activity: KivetTile["activity"] | undefined,
  words: StateWords
): StateView => viewOf(activity?.state ?? "idle", activity?.status ?? words.quiet, words)
