/*
 * Measures the app's terminal under heavy output: how long 50 MB take to print, and how soon
 * Ctrl+C brings the prompt back. Both share one terminal, opened on first use, and read the end of
 * a run off the screen. The printing is held against a bare page, which gets the same file from a
 * local WebSocket server with flow control. The terminal has to be open before the bare run,
 * because it writes the size that run uses.
 */
import { spawn } from "@lydell/node-pty"
import { createHash } from "node:crypto"
import { readFileSync, writeFileSync } from "node:fs"
import { createServer } from "node:http"
import type { AddressInfo } from "node:net"
import { join } from "node:path"
import type { Page } from "playwright"
import { openBenchPage } from "../scripts/benchPage.ts"
import type { Bench } from "../scripts/measure.ts"
import { chooseFolder } from "./driver/chooseFolder.ts"
import { makeRepository } from "./driver/makeRepository.ts"
import { OskaApp } from "./driver/OskaApp.ts"

/** As the app has them at first. */
const SCROLLBACK = 10_000
/** Pieces of what a program prints. */
const MOST_UNREAD = 64

const app = await OskaApp.install()

const folder = makeRepository(app)
const text = join(folder, "text")
const line = "a line of a build, with a \u001B[32mcolour\u001B[0m in it\n"
// A line has 48 characters, all of one byte, and repeat drops the fraction: 52,428,800 / 48 gives
// 1,092,266 lines.
writeFileSync(text, line.repeat((50 * 1024 * 1024) / line.length))

export default [
  {
    name: "50 MB printed in a terminal",
    measure: printInApp,
    limit: { times: 1.5, of: printBare },
    runs: 1
  },
  {
    name: "Ctrl+C in a terminal, while a program prints without end",
    measure: interrupt,
    limit: 100
  }
] satisfies Bench[]

/**
 * Holds the promise and not the page, so that later runs share the one terminal.
 */
let terminal: Promise<Page> | undefined

/** A terminal of the app, beside a session. */
async function openTerminal(): Promise<Page> {
  app.environment["SHELL"] = "/bin/bash"
  await app.startSignedIn("--headless")
  const page = await app.window.page()
  await page.setViewportSize({ width: 1600, height: 860 })
  await chooseFolder(page, folder)
  await page.keyboard.type("Hello")
  await page.keyboard.press("Enter")
  await page.getByRole("button", { name: "Terminal", exact: true }).click()
  await untilShown(page, "[#$]$")
  // A fixed prompt makes the shell's readiness recognizable. The file "size" gets the rows and
  // columns for printBare to read.
  await run(page, `PS1='ready> '; stty size > size; clear`)
  await untilShown(page, "^ready>$")
  return page
}

async function run(page: Page, command: string): Promise<void> {
  await page.keyboard.type(command)
  await page.keyboard.press("Enter")
}

/** Milliseconds until a text stands on the screen. */
async function untilShown(page: Page, pattern: string): Promise<number> {
  // The clock starts here, so callers press Enter or Ctrl+C right before. Among several terminals
  // the visible one is read. Blanks at line ends are cut, which is why "ready> " matches a pattern
  // that ends in "ready>".
  const start = performance.now()
  await page.waitForFunction(
    (source) => {
      const rows = [...document.querySelectorAll<HTMLElement>(".xterm-rows")]
      const screen = rows.find((row) => row.checkVisibility())?.innerText ?? ""
      return new RegExp(source, "m").test(screen.replaceAll(/\s+$/gm, ""))
    },
    pattern,
    { polling: "raf", timeout: 120_000 }
  )
  return performance.now() - start
}

let prints = 0

async function printInApp(): Promise<number> {
  const page = await (terminal ??= openTerminal())
  prints++
  // The sum is only in the output.
  await page.keyboard.type(`cat text; echo all $((1000 + ${prints}))`)
  await page.keyboard.press("Enter")
  // The first run waits for "all 1001", the second for "all 1002". The line typed holds the
  // unsolved sum and an earlier run left another number, so neither can end the wait too soon.
  return untilShown(page, `^all ${1000 + prints}$`)
}

async function interrupt(): Promise<number> {
  const page = await (terminal ??= openTerminal())
  await run(page, "clear; yes")
  await untilShown(page, "y\ny\ny")
  // Lets output pile up, so that the key has to get through in the midst of it.
  await page.waitForTimeout(500)
  await page.keyboard.press("Control+C")
  // The prompt must stand below another line, here the output that was interrupted.
  return untilShown(page, "\nready>$")
}

let barePage: Promise<Page> | undefined

/** The same shell and emulator with nothing but a socket between them. */
async function printBare(): Promise<number> {
  await (terminal ??= openTerminal())
  // The file holds something like "24 80" and a newline, which Number ignores.
  const [rows, cols] = readFileSync(join(folder, "size"), "utf8").split(" ").map(Number)
  const server = serveOutput({ rows: rows!, cols: cols! })
  // Port 0 lets the system choose a free one, known once the server listens.
  await new Promise<void>((resolve) => server.listen(0, "127.0.0.1", resolve))
  const { port } = server.address() as AddressInfo
  const page = await (barePage ??= openBenchPage("panels/terminals/bench/index.html"))
  const options = JSON.stringify({ port, rows, cols, scrollback: SCROLLBACK })
  const duration = await page.evaluate<number>(`printBare(${options})`)
  server.close()
  return duration
}

/** Sends what a program prints through a WebSocket, and waits while much of it is unread. */
function serveOutput(size: { readonly rows: number; readonly cols: number }) {
  const server = createServer()
  server.on("upgrade", ({ headers }, socket) => {
    // The WebSocket handshake: the browser drops the connection unless its key comes back hashed
    // with this fixed identifier.
    const key = `${headers["sec-websocket-key"]}258EAFA5-E914-47DA-95CA-C5AB0DC85B11`
    const accept = createHash("sha1").update(key).digest("base64")
    socket.write(
      `HTTP/1.1 101 Switching Protocols\r\nUpgrade: websocket\r\nConnection: Upgrade\r\nSec-WebSocket-Accept: ${accept}\r\n\r\n`
    )
    // Without an encoding the output stays raw bytes, and no character is broken where a piece
    // ends.
    const pty = spawn("/bin/cat", [text], { ...size, encoding: null })
    let unread = 0
    pty.onData((data) => {
      const bytes = Buffer.from(data)
      socket.write(Buffer.concat([frameHeader(bytes.length), bytes]))
      // Pauses at the 65th unread piece and resumes below 32. The gap keeps it from switching at
      // every answer.
      if (++unread > MOST_UNREAD) pty.pause()
    })
    // Each answer is one letter, which comes masked.
    socket.on("data", ({ length }: Buffer) => {
      // A masked frame with one letter takes 2 + 4 + 1 = 7 bytes. Several may come at once: 21
      // bytes are three answers.
      unread -= length / 7
      if (unread < MOST_UNREAD / 2) pty.resume()
    })
    pty.onExit(() => socket.end())
  })
  return server
}

/** A browser refuses lengths that take more bytes than they need. */
function frameHeader(length: number): Buffer {
  if (length < 126) return Buffer.from([0x82, length])
  // 0x82 marks a whole binary message. A length of 300 becomes 126, 1, 44, as 256 + 44 is 300.
  // From 65,536 on, 127 and eight bytes follow, the highest first.
  if (length <= 0xffff) return Buffer.from([0x82, 126, length >> 8, length & 0xff])
  const header = Buffer.from([0x82, 127, 0, 0, 0, 0, 0, 0, 0, 0])
  header.writeBigUInt64BE(BigInt(length), 2)
  return header
}
