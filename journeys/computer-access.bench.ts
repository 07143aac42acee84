/*
 * Measures how long a click takes to show in the browser beside a chat, against the same click in
 * a plain browser. Both open the same website, whose colour flips with each press, and both are
 * described by a Place, so click can treat them alike. openPanel and openBare differ only in how
 * they reach their page and learn of a new picture. Each place is opened once and serves all runs.
 */
import { chromium, type CDPSession } from "playwright"
import { findBrowser } from "../desktop-shell/browser/findBrowser.ts"
import type { Bench } from "../scripts/measure.ts"
import { OskaApp } from "./driver/OskaApp.ts"
import { Website } from "./driver/Website.ts"

const app = await OskaApp.install()
const website = await Website.open(({ pathname }) => ({
  title: pathname,
  // Each press changes every pixel.
  body: `<script>
    let isLight = true
    addEventListener("mousedown", () => {
      document.body.style.background = (isLight = !isLight) ? "white" : "black"
    })
    document.body.style.height = "100vh"
  </script>`
}))

export default [
  {
    name: "from a click in the browser beside a chat to the changed picture",
    measure: clickInPanel,
    limit: { times: 1.5, of: clickBare },
    runs: 15
  }
] satisfies Bench[]

interface Place {
  readonly protocol: CDPSession
  readonly x: number
  readonly y: number
  /** Tells when the next picture was there, in milliseconds of the system's clock. */
  readonly nextPicture: () => Promise<number>
}

/**
 * Kept between the runs. Opening lies outside the measured time in any case, as click takes its
 * own start.
 */
let panel: Promise<Place> | undefined
let bare: Promise<Place> | undefined

async function clickInPanel(): Promise<number> {
  return click(await (panel ??= openPanel()))
}

async function clickBare(): Promise<number> {
  return click(await (bare ??= openBare()))
}

async function click({ protocol, x, y, nextPicture }: Place): Promise<number> {
  const press = { x, y, button: "left", clickCount: 1 } as const
  // Asks for the picture before the press, so that a quick one is not missed.
  const picture = nextPicture()
  const start = now()
  await protocol.send("Input.dispatchMouseEvent", { type: "mousePressed", ...press })
  const time = (await picture) - start
  // Let go only after the time is taken, so it does not count, and the next run can press again.
  await protocol.send("Input.dispatchMouseEvent", { type: "mouseReleased", ...press })
  return time
}

/**
 * The time since the epoch, with fractions of a millisecond. Moments from the page and from this
 * process can be subtracted only because both are given in this form.
 */
const now = (): number => performance.timeOrigin + performance.now()

/** The panel draws its pictures in a world that the page's scripts do not reach. */
async function openPanel(): Promise<Place> {
  await app.startSignedIn("--headless")
  const page = await app.window.page()
  await page.setViewportSize({ width: 1280, height: 860 })
  await page.getByRole("button", { name: "Browser", exact: true }).click()
  await page.getByRole("textbox", { name: "Address or search" }).fill(website.address)
  await page.keyboard.press("Enter")
  // The website's title is its path, so a tab named "/" shows that it has loaded.
  await page.getByRole("tab", { name: "/", exact: true }).waitFor()
  const protocol = await page.context().newCDPSession(page)
  const worlds: number[] = []
  // Has to listen before the next command, because enabling the runtime reports the worlds that
  // exist already.
  protocol.on("Runtime.executionContextCreated", ({ context }) => {
    if (context.name === "desktop-shell") worlds.push(context.id)
  })
  await protocol.send("Runtime.enable")
  const evaluate = async (expression: string): Promise<unknown> => {
    const contextId = worlds[0]!
    const call = { expression, contextId, awaitPromise: true }
    return (await protocol.send("Runtime.evaluate", call)).result.value
  }
  // Wraps the method that puts a picture on the canvas: it draws first and then tells the time.
  // The empty function takes the pictures that nobody waits for. The braces keep the two constants
  // out of the global scope.
  await evaluate(`{
    const { prototype } = ImageBitmapRenderingContext
    const { transferFromImageBitmap: draw } = prototype
    globalThis.hearPicture = () => {}
    prototype.transferFromImageBitmap = function (picture) {
      draw.call(this, picture)
      // The page tells the moment itself: its word of it comes later.
      hearPicture(performance.timeOrigin + performance.now())
    }
  }`)
  const place = (await page.getByRole("group", { name: "Web page" }).boundingBox())!
  return {
    protocol,
    x: place.x + 100,
    y: place.y + 100,
    // The call returns only when the promise in the page is settled, and brings the moment that
    // the page has noted.
    nextPicture: async () =>
      Number(await evaluate("new Promise((resolve) => (hearPicture = resolve))"))
  }
}

/** The same page in a browser of its own, whose pictures go nowhere. */
async function openBare(): Promise<Place> {
  const browser = await chromium.launch({ executablePath: findBrowser() ?? "chromium" })
  process.once("exit", () => void browser.close())
  const page = await browser.newPage({ viewport: { width: 423, height: 744 } })
  await page.goto(website.address)
  const protocol = await page.context().newCDPSession(page)
  let hear: ((at: number) => void) | undefined
  protocol.on("Page.screencastFrame", ({ sessionId }) => {
    // Here the moment is noted in this process, when the picture arrives.
    hear?.(now())
    // The browser holds back further pictures until those sent are acknowledged.
    void protocol.send("Page.screencastFrameAck", { sessionId })
  })
  await protocol.send("Page.startScreencast", { format: "jpeg", quality: 90 })
  return {
    protocol,
    x: 100,
    y: 100,
    // Replaces the listener of the run before. Pictures after the first change nothing, as a
    // promise settles only once.
    nextPicture: () => new Promise((resolve) => (hear = resolve))
  }
}
