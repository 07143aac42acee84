import type { Display, Point, Rectangle } from "#desktop-shell"
import type { PillState, PromptContext } from "#shared/desktop/recording/states.ts"

type Size = Pick<Rectangle, "width" | "height">

/** Texts may be longer in other languages: what the page draws is as wide as it needs to be, and no wider than this. */
export const WINDOW = {
  WIDTH: 340,
  RECORDING_WIDTH: 360,
  LIVE_TRANSCRIPT_UNAVAILABLE_WIDTH: 400,
  MIC_PROMPT_WIDTH: 320,
  CALENDAR_PROMPT_WIDTH: 360,
  MEETING_CHOICES_WIDTH: 60,
  HEIGHT: 40,
  CARD_HEIGHT: 96
} as const
/** Of one of the meetings to choose from. More of them than that scroll. */
const MEETING_CHOICE_HEIGHT = 32
const MAX_MEETING_CHOICES = 5

/** The nub itself, and the room beside it for what it has to say. */
export const NUB_WINDOW = { WIDTH: 48, HEIGHT: 136, TOOLTIP_ROOM: 300 } as const
export const NUB_WINDOW_SIZE: Size = {
  width: NUB_WINDOW.WIDTH + NUB_WINDOW.TOOLTIP_ROOM,
  height: NUB_WINDOW.HEIGHT
}
const MIC_PROMPT_WINDOW = { WIDTH: 320, HEIGHT: 96 } as const
const PROMPT_CARD_WINDOW = { WIDTH: 360, HEIGHT: 96 } as const
/** From the edge of what the desktop leaves to windows. */
export const PROMPT_CARD_RIGHT_INSET = 12

export function getRecorderWindowWidth(state: PillState, context: PromptContext | null): number {
  switch (state) {
    case "recording":
      return WINDOW.RECORDING_WIDTH
    case "live_transcript_unavailable":
      return WINDOW.LIVE_TRANSCRIPT_UNAVAILABLE_WIDTH
    case "prompt":
      return context ? getPromptWidth(context) : WINDOW.WIDTH
    default:
      return WINDOW.WIDTH
  }
}

const isEventNamingPrompt = ({ meeting }: PromptContext): boolean => meeting !== undefined

const getPromptWidth = (context: PromptContext): number =>
  (isEventNamingPrompt(context) ? WINDOW.CALENDAR_PROMPT_WIDTH : WINDOW.MIC_PROMPT_WIDTH) +
  (context.offersMeetingChoices ? WINDOW.MEETING_CHOICES_WIDTH : 0)

/** What an open menu adds to its question. */
const getMenuHeight = (context: PromptContext | null, isMenuOpen: boolean): number => {
  const choices = context?.trigger === "mic" && isMenuOpen ? context.meetingChoices : undefined
  return Math.min(choices?.length ?? 0, MAX_MEETING_CHOICES) * MEETING_CHOICE_HEIGHT
}

export const isCard = (state: PillState): boolean =>
  state === "prompt" || state === "auto_end_confirmation"

/** A window that is larger than the area keeps its beginning in it. */
export function clampRecordingWindowPosition(
  { x, y }: Point,
  { width, height }: Size,
  workArea: Rectangle
): Point {
  return {
    x: Math.max(workArea.x, Math.min(x, workArea.x + workArea.width - width)),
    y: Math.max(workArea.y, Math.min(y, workArea.y + workArea.height - height))
  }
}

export function selectInitialRecordingWindowPosition({
  savedPosition,
  defaultPosition,
  windowSize,
  displayWorkAreas
}: {
  readonly savedPosition: Point | null
  readonly defaultPosition: Point
  readonly windowSize: Size
  readonly displayWorkAreas: readonly Rectangle[]
}): Point {
  if (!savedPosition) return defaultPosition
  const workArea = displayWorkAreas.find((area) => meets({ ...savedPosition, ...windowSize }, area))
  return workArea
    ? clampRecordingWindowPosition(savedPosition, windowSize, workArea)
    : defaultPosition
}

const meets = (one: Rectangle, other: Rectangle): boolean =>
  one.x < other.x + other.width &&
  other.x < one.x + one.width &&
  one.y < other.y + other.height &&
  other.y < one.y + one.height

export interface Place {
  readonly displays: readonly Display[]
  readonly displayNearest: (place: Point | Rectangle) => Display
  /** Of the display that the user works on. */
  readonly workArea: Rectangle
  /** Where the user has moved the window. */
  readonly savedPosition: Point | null
}

/** The pill is centred: its middle stays where it is when it grows. */
export function getPillBounds(
  state: PillState,
  context: PromptContext | null,
  { displays, workArea, savedPosition }: Place,
  isMenuOpen = false
): Rectangle {
  const width = getRecorderWindowWidth(state, context)
  const height = isCard(state)
    ? WINDOW.CARD_HEIGHT + getMenuHeight(context, isMenuOpen)
    : WINDOW.HEIGHT
  const position = selectInitialRecordingWindowPosition({
    savedPosition,
    defaultPosition: {
      x: workArea.x + Math.round((workArea.width - WINDOW.WIDTH) / 2),
      y: workArea.y + PROMPT_CARD_RIGHT_INSET
    },
    windowSize: { width: WINDOW.WIDTH, height: WINDOW.HEIGHT },
    displayWorkAreas: displays.map((display) => display.workArea)
  })
  const wanted = { x: position.x - Math.round((width - WINDOW.WIDTH) / 2), y: position.y }
  const area =
    displays.find((display) =>
      meets({ ...position, width: WINDOW.WIDTH, height }, display.workArea)
    )?.workArea ?? workArea
  return { ...clampRecordingWindowPosition(wanted, { width, height }, area), width, height }
}

export function getRedesignWindowBounds(
  state: PillState,
  context: PromptContext | null,
  place: Place,
  isMenuOpen = false
): Rectangle {
  if (!isCard(state)) return getNubWindowBounds(place)
  // Only the nub's words may be out of sight, and no question.
  const isBesideNub = state === "auto_end_confirmation" || context?.trigger === "mic"
  return isBesideNub
    ? getMicCardBounds(place, getMenuHeight(context, isMenuOpen))
    : getNotificationCardBounds(place)
}

export function getNubWindowBounds({ displayNearest, workArea, savedPosition }: Place): Rectangle {
  const { width } = NUB_WINDOW_SIZE
  const position = savedPosition ?? {
    x: workArea.x + workArea.width - PROMPT_CARD_RIGHT_INSET - width,
    y: workArea.y + Math.round(workArea.height / 3)
  }
  return placeNubOnScreen(position, displayNearest)
}

/** The room for the nub's words may leave the screen, the nub may not. */
export function placeNubOnScreen(
  { x, y }: Point,
  displayNearest: Place["displayNearest"]
): Rectangle {
  const origin = { x: x + NUB_WINDOW.TOOLTIP_ROOM, y }
  const { workArea } = displayNearest(origin)
  const size = { width: NUB_WINDOW.WIDTH, height: NUB_WINDOW.HEIGHT }
  const nub = clampRecordingWindowPosition(origin, size, workArea)
  return { x: nub.x - NUB_WINDOW.TOOLTIP_ROOM, y: nub.y, ...NUB_WINDOW_SIZE }
}

function getMicCardBounds(place: Place, menuHeight: number): Rectangle {
  const nub = getNubWindowBounds(place)
  const { workArea } = place.displayNearest({ x: nub.x + NUB_WINDOW.TOOLTIP_ROOM, y: nub.y })
  const { WIDTH: width, HEIGHT } = MIC_PROMPT_WINDOW
  const height = HEIGHT + menuHeight
  const end = Math.min(nub.x + nub.width, workArea.x + workArea.width - PROMPT_CARD_RIGHT_INSET)
  const position = { x: end - width, y: nub.y + Math.round((nub.height - HEIGHT) / 2) }
  return {
    ...clampRecordingWindowPosition(position, { width, height }, workArea),
    width,
    height
  }
}

function getNotificationCardBounds({ workArea }: Place): Rectangle {
  const { WIDTH: width, HEIGHT: height } = PROMPT_CARD_WINDOW
  const x = workArea.x + workArea.width - PROMPT_CARD_RIGHT_INSET - width
  return { x, y: workArea.y + PROMPT_CARD_RIGHT_INSET, width, height }
}
