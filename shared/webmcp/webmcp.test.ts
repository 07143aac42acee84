/*
 * Drives Chromium through Playwright to check what a document's `modelContext` does across frames.
 * The first suite runs the same tests against the browser's implementation and against the bundled
 * one that `openSite` installs; the second runs against the bundled one alone. One empty page
 * stands behind every address, so the hosts matter only as origins. Tests build frames with
 * `addFrame`, offer tools with `register`, then list and run them with `runAll`, whose answers
 * tell which frames were reached. Each suite keeps one page throughout, and `goto` drops the
 * frames and tools of the test before.
 */
import { chromium, type Browser, type BrowserContext, type Frame, type Page } from "playwright"
import { afterAll, beforeAll, describe, expect, it } from "vitest"
import { findBrowser } from "../../desktop-shell/browser/findBrowser.ts"
import { bundleScript } from "../../scripts/scriptText.ts"
import { cases, type AnyModelContext } from "./fixtures/cases.ts"

const executablePath = findBrowser() ?? "chromium"

describe.each([
  { whose: "the browser's own", args: ["--enable-blink-features=WebMCP"], isOurs: false },
  { whose: "ours", args: [], isOurs: true }
])("the model context, $whose", ({ args, isOurs }) => {
  let browser: Browser
  let page: Page
  beforeAll(async () => {
    browser = await chromium.launch({ executablePath, args })
    page = await (await openSite(browser, isOurs)).newPage()
  })
  afterAll(() => browser.close())

  it.each(cases)("when $when", async ({ run, gives }) => {
    await page.goto("https://shop.test/")
    const context = await page.evaluateHandle(
      () => Reflect.get(document, "modelContext") as AnyModelContext
    )
    // A rejection becomes the bare name of its error, so `gives` can hold a value or a name:
    // "page.evaluate: TypeError: x" first loses "page.evaluate: ", then yields "TypeError".
    const result = await page.evaluate(run, context).catch(readErrorName)
    // The browser has a name of its own for a run that failed.
    expect(result === "UnknownError" ? "OperationError" : result).toEqual(gives)
  })

  it("joins the frames of a page, each as far as it may", async () => {
    await page.goto("https://shop.test/")
    const maps = await addFrame(page, "https://maps.test/", "camera; tools")
    const near = await addFrame(maps, "https://near.test/", "tools https://near.test")
    // Has no `allow`, and "tools" is not granted to another origin by default, so this frame is
    // refused. The frame below it is refused too, though its own `allow` names "tools": a frame
    // can't pass on what it lacks.
    const silent = await addFrame(page, "https://maps.test/silent")
    const below = await addFrame(silent, "https://near.test/below", "tools")
    const own = await addFrame(page, "https://shop.test/own")

    // Exposes a tool to the top page's origin. The tool "alone" goes without this and would also
    // answer "maps.test/", so if the page could see it, that text would come up twice below.
    const shop = { exposedTo: ["https://shop.test"] }
    expect({
      maps: await register(maps, "where", shop),
      mapsAlone: await register(maps, "alone"),
      near: await register(near, "where", shop),
      silent: await register(silent, "where", shop),
      below: await register(below, "where", shop),
      own: await register(own, "where"),
      page: await register(page, "where")
    }).toEqual({
      maps: "ok",
      mapsAlone: "ok",
      near: "ok",
      silent: "NotAllowedError",
      below: "NotAllowedError",
      own: "ok",
      page: "ok"
    })

    expect(await runAll(page, [])).toEqual(["shop.test/", "shop.test/own"])
    const [first, ...others] = await runAll(page, ["https://maps.test", "https://near.test"])
    expect(first).toBe("shop.test/")
    expect(others.toSorted()).toEqual(["maps.test/", "near.test/", "shop.test/own"])
    // Naming the origins isn't enough: the tool "where" of maps is exposed to shop.test alone, and
    // those of the page and of /own to no other origin, so near finds just its own.
    expect(await runAll(near, ["https://maps.test", "https://shop.test"])).toEqual(["near.test/"])
  })

  it("lets a frame offer tools by what its owner says", async () => {
    await page.goto("https://shop.test/")
    const canOffer = async (address: string, sources: string) => {
      const frame = await addFrame(page, address, sources && `camera; tools ${sources}`)
      const answer = await register(frame, "where")
      // The locator must match a single iframe, so this frame has to go before the next one is
      // added.
      await page.locator("iframe").evaluate((frame) => frame.remove())
      return answer === "ok"
    }
    // Each row gives the allowlist, then whether maps.test and the page's own origin may offer
    // tools. 'src' stands for the origin of the frame's address, so it admits both.
    for (const [sources, another, own] of [
      ["", false, true],
      ["*", true, true],
      ["'self'", false, true],
      ["'src'", true, true],
      ["'none'", false, false],
      ["https://maps.test", true, false]
    ] as const) {
      const answers = [
        await canOffer("https://maps.test/", sources),
        await canOffer("/own", sources)
      ]
      expect(answers, `tools ${sources}`).toEqual([another, own])
    }
  })

  it.each([
    { how: "is removed", end: (frame: HTMLIFrameElement) => frame.remove() },
    { how: "shows another page", end: (frame: HTMLIFrameElement) => void (frame.src = "/other") }
  ])("ends a run whose frame $how", async ({ end }) => {
    await page.goto("https://shop.test/")
    const own = await addFrame(page, "https://shop.test/own")
    await register(own, "wait")
    // Not awaited yet, since the tool never ends by itself. The `catch` is attached at once, so
    // that a rejection is handled even if it comes while the test still waits below.
    const run = runAll(page, []).catch(readErrorName)
    // The tool sets this title as it starts; without the wait the frame could go before there is a
    // run to end.
    await own.waitForFunction(() => document.title === "Running")
    await page.locator("iframe").evaluate(end)
    expect(await run).toBe(isOurs ? "OperationError" : "UnknownError")
  })
})

/** Of what failed in the page. */
const readErrorName = (error: Error) => /(\w+): /.exec(error.message.replace(/^[\w.]+: /, ""))?.[1]

describe("beyond the browser's own", () => {
  let browser: Browser
  let page: Page
  beforeAll(async () => {
    browser = await chromium.launch({ executablePath })
    page = await (await openSite(browser, true)).newPage()
    await page.goto("https://shop.test/")
  })
  afterAll(() => browser.close())

  it("hears when tools will be ready, and whether that fails", async () => {
    const heard = await page.evaluate(async () => {
      const context: AnyModelContext = Reflect.get(document, "modelContext")
      const unhandled: unknown[] = []
      addEventListener("unhandledrejection", ({ reason }) => unhandled.push(reason))
      const wait = (...given: readonly unknown[]): unknown => {
        try {
          return Reflect.apply(Reflect.get(context, "waitForToolsUntil"), context, given)
        } catch (error) {
          // A call that throws at once is recorded as its message, an accepted one as undefined.
          // Only the call without an argument throws; a plain 5 passes.
          return (error as Error).message
        }
      }
      const answers = [wait(), wait(5), wait(Promise.reject(new Error("Never")))]
      // Browsers report unhandled rejections in a later task, so the page needs a moment before an
      // empty list means anything.
      await new Promise((resolve) => setTimeout(resolve, 50))
      return { answers, unhandled }
    })
    const message = "waitForToolsUntil() requires a promise"
    expect(heard).toEqual({ answers: [message, undefined, undefined], unhandled: [] })
  })

  it("takes a tool that a frame of the same page has listed, hidden in a shadow root", async () => {
    const output = await page.evaluate(async () => {
      const frame = document.createElement("iframe")
      frame.src = "/own"
      const host = document.body.appendChild(document.createElement("div"))
      host.attachShadow({ mode: "open" }).append(frame)
      await new Promise((resolve) => frame.addEventListener("load", resolve))
      const inner: AnyModelContext = Reflect.get(frame.contentDocument!, "modelContext")
      await inner.registerTool({ name: "a", description: "x", execute: () => "from the frame" })
      const [tool] = await inner.getTools()
      const outer: AnyModelContext = Reflect.get(document, "modelContext")
      return outer.executeTool(tool)
    })
    expect(output).toBe("from the frame")
  })

  it("waits for no frame that has nothing to say, and trusts none that lies", async () => {
    await page.goto("https://shop.test/")
    const warnings: string[] = []
    page.on("console", (message) => {
      if (message.text().startsWith("WebMCP: ")) warnings.push(message.text())
    })
    await addFrame(page, "https://maps.test/plain", "tools")
    const liar = await addFrame(page, "https://near.test/plain", "tools")
    // Answers as a bridge does, with tools that are none.
    await liar.evaluate(() => {
      addEventListener("message", ({ data, source, origin, ports: [port] }) => {
        if (!port) return
        port.addEventListener("message", () =>
          port.postMessage({
            kind: "result",
            value: { documentId: "x", tools: [{ id: "1", name: 5 }] }
          })
        )
        // A port listened to through `addEventListener` delivers nothing until it is started; only
        // setting `onmessage` starts it implicitly.
        port.start()
        source!.postMessage(`${data.protocol}:ready:${data.id}`, { targetOrigin: origin })
      })
      top!.postMessage("webmcp-frames:hello", "*")
    })
    await register(page, "where")
    expect(await runAll(page, ["https://near.test", "https://maps.test"])).toEqual(["shop.test/"])
    // Exactly one warning: the false list, whose tool has 5 for a name, is dropped and reported,
    // while the other frame brings none.
    expect(warnings).toEqual([
      expect.stringContaining("could not read tools from a frame. TypeError: Invalid tool metadata")
    ])
  })
})

async function addFrame(owner: Page | Frame, address: string, allow = ""): Promise<Frame> {
  const added = await owner.evaluateHandle(
    async ([address, allow]) => {
      const frame = document.createElement("iframe")
      // Set before the frame is attached, because the browser takes the policy of a frame's
      // document from `allow` when it navigates; a later change wouldn't reach the loaded
      // document.
      if (allow) frame.allow = allow
      frame.src = address
      document.body.append(frame)
      await new Promise((resolve) => frame.addEventListener("load", resolve))
      return frame
    },
    [address, allow] as const
  )
  return (await added.contentFrame())!
}

/** Offers a tool that says where it runs, or one that never ends. */
const register = (where: Page | Frame, name: string, options = {}): Promise<string> =>
  where.evaluate(
    async ([name, options]) => {
      const context: AnyModelContext = Reflect.get(document, "modelContext")
      const execute = () => {
        document.title = "Running"
        // "wait" gives a promise that never settles, so its run can't finish while the frame
        // stays. Other names give text such as "shop.test/own".
        return name === "wait" ? new Promise(() => undefined) : location.host + location.pathname
      }
      return context.registerTool({ name, description: "x", execute }, options).then(
        () => "ok",
        (error: Error) => error.name
      )
    },
    [name, options] as const
  )

const runAll = (where: Page | Frame, fromOrigins: readonly string[]): Promise<string[]> =>
  where.evaluate(async (fromOrigins) => {
    const context: AnyModelContext = Reflect.get(document, "modelContext")
    const tools = await context.getTools({ fromOrigins })
    return Promise.all(tools.map((tool) => context.executeTool(tool)))
  }, fromOrigins)

/** Answers every address with an empty page. */
async function openSite(browser: Browser, isOurs: boolean): Promise<BrowserContext> {
  const context = await browser.newContext()
  await context.route("**/*", (route) =>
    route.fulfill({ contentType: "text/html", body: "<!doctype html><title>Shop</title>" })
  )
  if (isOurs) {
    const script = await bundleScript(new URL("fixtures/install.ts", import.meta.url).pathname)
    // Init scripts run in each new document, child frames included, before its own scripts, so the
    // context is there when a test asks for it.
    await context.addInitScript(script.code)
  }
  return context
}
