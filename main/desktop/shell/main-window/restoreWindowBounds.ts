import type { Display, Rectangle, Size } from "#desktop-shell"
import type { SettingsStore } from "../../../base/settings/index.ts"
import { fitWindowBoundsIntoWorkArea } from "./fitWindowBoundsIntoWorkArea.ts"

/** In pixels, for what the desktop draws around a window. Nobody tells how much before there is one. */
const frame = { width: 8, height: 40 }

/** Where to open a window: where it last was, as far as a display is still there to show it. */
export function restoreWindowBounds(
  {
    settings,
    displays
  }: { readonly settings: SettingsStore; readonly displays: readonly Display[] },
  key: string,
  defaultSize: Size,
  { fixedSize = false } = {}
): Rectangle | Size {
  const saved = readRectangle(settings.getSetting(key))
  const workAreas = displays.map(({ workArea }) => workArea)
  const [best] = saved ? workAreas.toSorted((a, b) => overlap(b, saved) - overlap(a, saved)) : []
  if (saved && best && overlap(best, saved) > 0) {
    return fitWindowBoundsIntoWorkArea(fixedSize ? { ...saved, ...defaultSize } : saved, best)
  }
  const primary = displays.find(({ isPrimary }) => isPrimary)?.workArea
  if (!primary) return defaultSize
  return fitWindowBoundsIntoWorkArea(centre(defaultSize, primary), leaveRoomForFrame(primary))
}

/** On all sides: some desktops place the frame there, and others what is in it. */
function leaveRoomForFrame({ x, y, width, height }: Rectangle): Rectangle {
  return {
    x: x + frame.width,
    y: y + frame.height,
    width: width - 2 * frame.width,
    height: height - 2 * frame.height
  }
}

function readRectangle(value: unknown): Rectangle | null {
  const { x, y, width, height } = (value ?? {}) as Partial<Record<string, unknown>>
  if (![x, y, width, height].every(Number.isFinite)) return null
  return { x, y, width, height } as Rectangle
}

/** The area that both share; none when they only touch. */
function overlap(a: Rectangle, b: Rectangle): number {
  const width = Math.min(a.x + a.width, b.x + b.width) - Math.max(a.x, b.x)
  const height = Math.min(a.y + a.height, b.y + b.height) - Math.max(a.y, b.y)
  return Math.max(0, width) * Math.max(0, height)
}

function centre({ width, height }: Size, area: Rectangle): Rectangle {
  return {
    x: area.x + Math.floor((area.width - width) / 2),
    y: area.y + Math.floor((area.height - height) / 2),
    width,
    height
  }
}
