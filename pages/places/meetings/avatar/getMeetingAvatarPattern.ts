/*
 * Picks a picture and a position in it from a hash of the meeting's id, so nothing has to be
 * stored for an avatar to stay the same. Without an id the picture is a fixed one, and fallbackKey
 * can still vary the position.
 */
import { hashText } from "#shared/helpers/values/hashText.ts"
import clay from "./pictures/clay.svg"
import dusk from "./pictures/dusk.svg"
import ochre from "./pictures/ochre.svg"
import plum from "./pictures/plum.svg"
import spruce from "./pictures/spruce.svg"
import stone from "./pictures/stone.svg"

interface AvatarSource {
  readonly src: string
  /** Until the picture is there. */
  readonly fallbackColor: string
}

/**
 * The remainder of the hash by this list's length picks the entry, so adding, removing or
 * reordering entries changes the avatars of existing meetings.
 */
const MEETING_AVATAR_MEETING_ID_SOURCES: readonly AvatarSource[] = [
  { src: spruce, fallbackColor: "#8fb8a5" },
  { src: clay, fallbackColor: "#dcae8c" },
  { src: ochre, fallbackColor: "#e0c268" },
  { src: dusk, fallbackColor: "#a9aad6" },
  { src: plum, fallbackColor: "#cf9db6" }
]
const MEETING_AVATAR_MISSING_ID_SOURCE: AvatarSource = { src: stone, fallbackColor: "#bdbab1" }

/** In pixels, both ways. */
const MEETING_AVATAR_SOURCE_SIZE_PX = 128
const MEETING_AVATAR_TILE_SIZE_PX = 8
export const DEFAULT_MEETING_AVATAR_SIZE_PX = 32

/**
 * Mixed into the hash for offsetY alone. Without it both offsets would be equal and each window
 * would lie on the diagonal.
 */
const GOLDEN_RATIO = 0x9e3779b9

/** A window of a larger picture. */
export interface MeetingAvatarPattern extends AvatarSource {
  /** In pixels, from the picture's top left. */
  readonly offsetX: number
  readonly offsetY: number
}

/** The same meeting always has the same one. */
export function getMeetingAvatarPattern({
  meetingId,
  fallbackKey,
  sizePx = DEFAULT_MEETING_AVATAR_SIZE_PX
}: {
  readonly meetingId?: string | null | undefined
  readonly fallbackKey?: string | null | undefined
  readonly sizePx?: number
}): MeetingAvatarPattern {
  const hash = hashText(meetingId ?? fallbackKey ?? "missing-meeting-id")
  const sources = MEETING_AVATAR_MEETING_ID_SOURCES
  const source = meetingId ? sources[hash % sources.length] : MEETING_AVATAR_MISSING_ID_SOURCE
  if (!source) throw new Error("Missing meeting avatar source")
  // At 32 pixels the room is 96, which makes 13 steps and offsets from 0 to 96, so the window
  // stays inside the picture. From 128 pixels up, 0 is the one offset left.
  const room = Math.max(MEETING_AVATAR_SOURCE_SIZE_PX - sizePx, 0)
  const steps = Math.floor(room / MEETING_AVATAR_TILE_SIZE_PX) + 1
  return {
    ...source,
    offsetX: (mixHash(hash) % steps) * MEETING_AVATAR_TILE_SIZE_PX,
    offsetY: (mixHash(hash ^ GOLDEN_RATIO) % steps) * MEETING_AVATAR_TILE_SIZE_PX
  }
}

/** Neighbouring numbers end far from each other, and none is negative. */
function mixHash(hash: number): number {
  let mixed = Math.imul(hash ^ (hash >>> 16), 0x7feb352d)
  mixed = Math.imul(mixed ^ (mixed >>> 15), 0x846ca68b)
  return (mixed ^ (mixed >>> 16)) >>> 0
}
