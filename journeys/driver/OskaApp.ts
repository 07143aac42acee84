import { spawn, spawnSync, type ChildProcess, type ChildProcessByStdio } from "node:child_process"
import { once } from "node:events"
import { mkdtempSync, readdirSync, readFileSync, rmSync } from "node:fs"
import { tmpdir } from "node:os"
import { join } from "node:path"
import type { Readable } from "node:stream"
import type { Browser } from "playwright"
import { CloudService } from "./CloudService.ts"
import { connectToBrowser, freePort } from "./connectToBrowser.ts"
import { languageEnvironment } from "./language/speakLanguage.ts"
import { OskaWindow } from "./OskaWindow.ts"
import { SignInScreen } from "./SignInScreen.ts"
import { standIn } from "./standIn.ts"
import { until } from "./until.ts"

export interface EndedStart {
  readonly exitCode: number | null
  /** What it wrote to the terminal. */
  readonly said: string
}

interface RunningStart {
  readonly process: ChildProcess
  /** Of the main process. */
  readonly pid: number
  readonly ended: Promise<EndedStart>
}

/** Whoever measured or tested with them may end in the middle. */
const installed = new Set<OskaApp>()
process.once("exit", () => {
  for (const app of installed) void app.kill("main process")
})

/** The built app as a user has it: started from a terminal, with a home folder of its own. */
export class OskaApp {
  readonly window: OskaWindow
  /** Set before a start, to change what that start finds. */
  readonly environment: NodeJS.ProcessEnv
  /** The main process, as it was built. */
  script = "dist/main/start.js"
  /** Where the app keeps what belongs to its user. */
  readonly userData: string
  readonly #homeFolder = mkdtempSync(join(tmpdir(), "oska-"))
  #port: number
  #running: RunningStart | null = null
  #browser: Browser | null = null
  #cloud: CloudService | null = null

  static async install(): Promise<OskaApp> {
    return new OskaApp(await freePort())
  }

  private constructor(port: number) {
    this.#port = port
    const configFolder = join(this.#homeFolder, ".config")
    this.userData = join(configFolder, "wendle-desktop")
    this.environment = {
      ...process.env,
      HOME: this.#homeFolder,
      XDG_CONFIG_HOME: configFolder,
      ...languageEnvironment,
      OSKA_AGENT_RUNTIME: `"${process.execPath}" "${standIn("agent-runtime")}"`,
      OSKA_REMOTE_DEBUGGING_PORT: String(port)
    }
    this.window = new OskaWindow(() => this.#connect())
    installed.add(this)
  }

  /** Starts the app and waits for its first page. */
  async start(...args: string[]): Promise<void> {
    this.#running = this.#spawn(args)
    await Promise.race([
      this.window.isShown(),
      this.#running.ended.then(({ said }) => {
        throw new Error(`Oska ended instead of showing its window: ${said}`)
      })
    ])
  }

  /** The service beside this app, which is there from the first question on. */
  async cloud(): Promise<CloudService> {
    if (!this.#cloud) {
      this.#cloud = await CloudService.start()
      Object.assign(this.environment, this.#cloud.environment)
    }
    return this.#cloud
  }

  /** Starts the app beside a service of its own, and signs in there if nobody is signed in. */
  async startSignedIn(...args: string[]): Promise<void> {
    await this.cloud()
    await this.start(...args)
    const screen = await this.signInScreen()
    if (await screen.isShown()) await screen.signIn()
  }

  async signInScreen(): Promise<SignInScreen> {
    return new SignInScreen(await this.window.page())
  }

  /** By the account's menu, at the foot of the sidebar. */
  async signOut(): Promise<void> {
    const page = await this.window.page()
    const menu = page.getByRole("button", { name: /^Account of/ })
    const signOut = page.getByRole("button", { name: "Sign out" })
    // The menu closes when the page goes on to where its user was last.
    const screen = await this.signInScreen()
    await until(async () => {
      // The last press came through after all.
      if (await screen.isShown()) return
      // A narrow window hides the sidebar.
      if (!(await menu.isVisible())) {
        await page.getByRole("button", { name: "Show or hide the sidebar" }).click()
      }
      if (!(await signOut.isVisible())) await menu.click()
      await signOut.click({ timeout: 2000 })
    })
  }

  /** Starts the app as a desktop does by one of its entries. Its window may stay away. */
  startByEntry(path: string): void {
    const command = /^Exec=(.*)$/m.exec(readFileSync(path, "utf8"))?.[1] ?? ""
    // Entries quote as a shell does.
    const child = spawn("sh", ["-c", `exec ${command.replaceAll("%%", "%")}`], {
      cwd: this.#homeFolder,
      env: this.environment,
      stdio: ["ignore", "pipe", "pipe"]
    })
    this.#running = follow(child)
  }

  /** A start that ends by itself: because the app runs already, or because it cannot. */
  startAndEnd(...args: string[]): Promise<EndedStart> {
    return this.#spawn(args).ended
  }

  /** Starts the app several times at the same moment. Gives the starts that ended by themselves. */
  async startTogether(...starts: readonly (readonly string[])[]): Promise<EndedStart[]> {
    const running = new Set(starts.map((args) => this.#spawn(args)))
    const ended: EndedStart[] = []
    while (running.size > 1) {
      const [start, end] = await Promise.race(
        Array.from(running, async (start) => [start, await start.ended] as const)
      )
      running.delete(start)
      ended.push(end)
    }
    this.#running = [...running][0] ?? null
    await this.window.isShown()
    return ended
  }

  /** Until the next question: a page that somebody watches always says that it has the focus. */
  async stopWatching(): Promise<void> {
    await this.#browser?.close()
    this.#browser = null
  }

  /** Ends one of the app's processes at once, as a crash or an impatient user would. */
  async kill(what: "page" | "browser" | "main process"): Promise<void> {
    if (what === "main process") {
      this.#signal("SIGKILL")
      await this.hasEnded()
      return
    }
    for (const id of await this.#processes(what === "page" ? "renderer" : "browser")) {
      process.kill(id, "SIGKILL")
    }
    // This connection would take the page for dead for ever.
    await this.#browser?.close()
  }

  /** Settles when the app, which is restarting itself, shows its window again. */
  async hasRestarted(): Promise<void> {
    const { process: first, ended } = this.#running!
    if (first.exitCode === null) await once(first, "exit")
    await this.window.isShown()
    const [browser] = await this.#processes("browser")
    const { stdout } = spawnSync("ps", ["-o", "ppid=", "-p", String(browser)])
    // The new process speaks on through the pipes of the first, so both have ended when they close.
    this.#running = { process: first, pid: Number(stdout.toString()), ended }
  }

  async hasEnded(): Promise<EndedStart> {
    if (!this.#running) throw new Error("Oska was not started")
    const end = await this.#running.ended
    this.#running = null
    return end
  }

  /** Memory that the main process holds, in MB. */
  mainProcessMemory(): number {
    const { stdout } = spawnSync("ps", ["-o", "rss=", "-p", String(this.#running?.pid)])
    return Number(stdout.toString()) / 1024
  }

  /** What the app noted in its log files, newest file last. */
  log(): string {
    const folder = join(this.userData, "logs")
    return readdirSync(folder)
      .toSorted()
      .toReversed()
      .map((name) => readFileSync(join(folder, name), "utf8"))
      .join("")
  }

  /** Ends the app as the system does when the user logs off. */
  async end(): Promise<void> {
    this.#signal("SIGTERM")
    await this.#running?.ended
    this.#running = null
  }

  async remove(): Promise<void> {
    await this.end()
    installed.delete(this)
    await this.#cloud?.remove()
    rmSync(this.#homeFolder, { recursive: true, force: true, maxRetries: 5 })
  }

  #signal(signal: NodeJS.Signals): void {
    if (!this.#running) return
    const { process: first, pid } = this.#running
    if (pid === first.pid) first.kill(signal)
    else process.kill(pid, signal)
  }

  /** Ids of the browser's processes of one kind. */
  async #processes(type: "browser" | "renderer"): Promise<readonly number[]> {
    const protocol = await (await this.#connect()).newBrowserCDPSession()
    const { processInfo } = await protocol.send("SystemInfo.getProcessInfo")
    return processInfo.filter((info) => info.type === type).map(({ id }) => id)
  }

  #spawn(args: readonly string[]): RunningStart {
    return follow(
      spawn(process.execPath, [this.script, ...args], {
        env: this.environment,
        stdio: ["ignore", "pipe", "pipe"]
      })
    )
  }

  /** Speaks to the browser of this moment: it may be another one after a crash. */
  async #connect(): Promise<Browser> {
    if (this.#browser?.isConnected()) return this.#browser
    this.#browser = await connectToBrowser(this.#port)
    return this.#browser
  }
}

function follow(child: ChildProcessByStdio<null, Readable, Readable>): RunningStart {
  let said = ""
  for (const stream of [child.stdout, child.stderr]) {
    stream.on("data", (text: Buffer) => {
      said += text.toString()
    })
  }
  const ended = once(child, "close").then(([exitCode]): EndedStart => ({ exitCode, said }))
  return { process: child, pid: child.pid!, ended }
}
