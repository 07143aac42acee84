import type { EventDetails } from "./captureEvent.ts"

/** Where events go beside this machine's log. */
export interface EventSink {
  readonly capture: (message: string, details: EventDetails) => void
  /** Nobody has caught it. */
  readonly captureFatal: (error: unknown) => void
  readonly track: (event: string, properties: Readonly<Record<string, unknown>>) => void
  readonly gauge: (name: string, value: number, options: GaugeOptions) => void
}

export interface GaugeOptions {
  readonly unit?: string
  readonly attributes?: Readonly<Record<string, string | number>>
}

/** What is told before there is a sink waits for it; more than this is an app without one. */
const maxEarly = 100

let installed: EventSink | null = null
const early: ((sink: EventSink) => void)[] = []

/** Sends everything to the sink from now on, and what has waited for one. Gives the function that ends it. */
export function installEventSink(sink: EventSink): () => void {
  installed = sink
  for (const tell of early.splice(0)) tell(sink)
  return () => {
    if (installed === sink) installed = null
  }
}

export function tellEventSink(tell: (sink: EventSink) => void): void {
  if (installed) tell(installed)
  else if (early.length < maxEarly) early.push(tell)
}
