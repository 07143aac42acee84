import { frameHandOverEvent, type FrameMessage, type FrameScriptHost } from "./messages.ts"

/** Runs the scripts of a session in a document, before the page's own. */
export default function start(runScripts: (desktopShell: FrameScriptHost) => void): void {
  const takePort = (event: Event) => {
    event.stopImmediatePropagation()
    const [port] = (event as MessageEvent).ports
    if (port) runScripts(createHost(port))
  }
  document.addEventListener(frameHandOverEvent, takePort, { once: true })
}

function createHost(port: MessagePort): FrameScriptHost {
  // Taken now: later, changed prototypes could hand the port to the page's scripts.
  const post: (message: string) => void = port.postMessage.bind(port)
  const { parse, stringify } = JSON
  const listeners = new Map<string, Set<(data: unknown) => void>>()
  port.addEventListener("message", ({ data }: MessageEvent<string>) => {
    const [channel, value] = parse(data) as FrameMessage
    for (const listener of listeners.get(channel) ?? []) listener(value)
  })
  port.start()
  return {
    send: (channel, ...args) => post(stringify([channel, ...args])),
    on(channel, listener) {
      const ofChannel = listeners.get(channel) ?? new Set()
      listeners.set(channel, ofChannel.add(listener))
      return () => ofChannel.delete(listener)
    }
  }
}
