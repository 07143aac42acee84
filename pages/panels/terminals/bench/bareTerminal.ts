/*
 * Measures how long a bare xterm terminal takes to show what a local socket sends. The function is
 * put on globalThis, where a script outside this module can call it.
 */
import { UnicodeGraphemesAddon } from "@xterm/addon-unicode-graphemes"
import { Terminal } from "@xterm/xterm"
import "@xterm/xterm/css/xterm.css"

interface BareTerminalOptions {
  readonly port: number
  readonly cols: number
  readonly rows: number
  readonly scrollback: number
}

/** The emulator of the app, with nothing but a socket to its shell. Gives the milliseconds until all is shown. */
async function printBare({ port, ...options }: BareTerminalOptions): Promise<number> {
  const place = document.body.appendChild(document.createElement("div"))
  const emulator = new Terminal({ allowProposedApi: true, minimumContrastRatio: 4.5, ...options })
  emulator.loadAddon(new UnicodeGraphemesAddon())
  emulator.open(place)
  const start = performance.now()
  const socket = new WebSocket(`ws://127.0.0.1:${port}`)
  socket.binaryType = "arraybuffer"
  socket.addEventListener("message", ({ data }: MessageEvent<ArrayBuffer>) => {
    // Answers only once the chunk has been parsed, so the sender can wait for the emulator.
    emulator.write(new Uint8Array(data), () => socket.send("."))
  })
  await new Promise((resolve) => socket.addEventListener("close", resolve))
  // Writes are queued, so the callback of an empty one comes after all earlier data. The frame
  // awaited next leaves time to draw.
  await new Promise<void>((resolve) => emulator.write("", resolve))
  await new Promise(requestAnimationFrame)
  const duration = performance.now() - start
  emulator.dispose()
  place.remove()
  return duration
}

Object.assign(globalThis, { printBare })
