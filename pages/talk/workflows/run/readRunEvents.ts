import {
  getRunEventsUrl,
  runEventsPulseMs,
  type RunEventsRequest,
  type WorkflowRunEvent
} from "#shared/records/workflows/index.ts"

/** The service does not tell of the run. */
export class RunRefused extends Error {
  override readonly name = "RunRefused"
  readonly status: number

  constructor(status: number) {
    super(`The service refused to tell of a run: ${status}`)
    this.status = status
  }
}

/** The events of one connection: those that arrive together, together. Throws when it breaks. */
export async function* readRunEvents(
  request: RunEventsRequest,
  signal: AbortSignal,
  fetch: typeof globalThis.fetch
): AsyncGenerator<readonly WorkflowRunEvent[], void, void> {
  const silence = watchForSilence()
  try {
    const response = await fetch(getRunEventsUrl(request), {
      signal: AbortSignal.any([signal, silence.signal])
    })
    if (!response.ok) throw new RunRefused(response.status)
    let rest = ""
    for await (const text of response.body!.pipeThrough(new TextDecoderStream())) {
      silence.end()
      const end = text.lastIndexOf("\n") + 1
      if (end === 0) {
        rest += text
        continue
      }
      const lines = rest + text.slice(0, end)
      rest = text.slice(end)
      const events = lines
        .split("\n")
        .filter(Boolean)
        .map((line) => JSON.parse(line) as WorkflowRunEvent)
      if (events.length > 0) yield events
    }
  } finally {
    silence.stop()
  }
}

/** A connection can end without a word, when the machine slept or changed its network. */
function watchForSilence() {
  const late = new AbortController()
  const start = () => setTimeout(() => late.abort(), 3 * runEventsPulseMs)
  let timer = start()
  return {
    signal: late.signal,
    end() {
      clearTimeout(timer)
      timer = start()
    },
    stop: () => clearTimeout(timer)
  }
}
