import type { WindowState } from "./BrowserWindow.ts"

export type StateEvent =
  | "minimize"
  | "restore"
  | "maximize"
  | "unmaximize"
  | "enter-full-screen"
  | "leave-full-screen"

/** What a state is called when the window enters it and when it leaves it. */
const events: Readonly<Record<WindowState, readonly [StateEvent, StateEvent] | null>> = {
  normal: null,
  minimized: ["minimize", "restore"],
  maximized: ["maximize", "unmaximize"],
  fullscreen: ["enter-full-screen", "leave-full-screen"]
}

export function stateEvents(before: WindowState, after: WindowState): readonly StateEvent[] {
  if (before === after) return []
  return [events[before]?.[1], events[after]?.[0]].filter((event) => event !== undefined)
}
