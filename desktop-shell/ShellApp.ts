/*
 * Joins the parts of the desktop shell into one app object: browser session, windows, views,
 * menus, dialogs, system services and the way to end. The constructor wires them together, `start`
 * brings up the browser and the displays, and the other methods largely hand a call to the part
 * that does the work. Parts get functions that look at this object when called, so they see its
 * present windows and displays. Windows stay in a set until they close, and their creation and
 * focus come out again as events of the app. Without windows of its own, a headless app leaves the
 * user's desktop alone where it can.
 */
import { join } from "node:path"
import { Displays } from "./displays/Displays.ts"
import { Emitter } from "./Emitter.ts"
import { askDesktop } from "./folder-dialog/askDesktop.ts"
import { englishFolderTexts } from "./folder-dialog/englishFolderTexts.ts"
import { listHelpers, startHelper } from "./helpers/startHelper.ts"
import type {
  App,
  AppEvents,
  AppOptions,
  AppProcess,
  Paths,
  SchemePrivileges
} from "./interface/App.ts"
import type { AppWindow, WindowOptions } from "./interface/AppWindow.ts"
import type { Display, Point, Rectangle } from "./interface/geometry.ts"
import type { GlobalKeys } from "./interface/GlobalKeys.ts"
import type { MessageBox, TextQuestion } from "./interface/Menu.ts"
import type { Port } from "./interface/Port.ts"
import type { ServeHost } from "./interface/Session.ts"
import type {
  Clipboard,
  Links,
  Notifications,
  Secrets,
  TrayHost,
  TrayIcon
} from "./interface/System.ts"
import type { TypingPlace } from "./interface/TypingPlace.ts"
import type { ViewOptions } from "./interface/View.ts"
import { Ending } from "./life/Ending.ts"
import { createPrivateFolders, findPaths } from "./life/findPaths.ts"
import { InstanceLock } from "./life/InstanceLock.ts"
import { ownCommand } from "./life/ownCommand.ts"
import { englishTexts } from "./menus/englishTexts.ts"
import { ShellMenus } from "./menus/ShellMenus.ts"
import { MessageBoxes } from "./message-box/MessageBoxes.ts"
import { ignore } from "./pages/PageTargets.ts"
import { Addresses } from "./server/Addresses.ts"
import { PrivateHosts } from "./session/PrivateHosts.ts"
import { ProfileSession } from "./session/ProfileSession.ts"
import { applicationFor } from "./system/applicationFor.ts"
import { browserPrivacy } from "./system/browserPrivacy.ts"
import { BusBadge } from "./system/BusBadge.ts"
import { BusNotifications } from "./system/BusNotifications.ts"
import { BusShortcutPortal } from "./system/BusShortcutPortal.ts"
import { claimScheme } from "./system/claimScheme.ts"
import { findTrayHost } from "./system/findTrayHost.ts"
import { isOnline } from "./system/isOnline.ts"
import { measureProcesses } from "./system/measureProcesses.ts"
import { noLoginItem } from "./system/noLoginItem.ts"
import { noNotifications } from "./system/noNotifications.ts"
import { openExternal } from "./system/openExternal.ts"
import { PageClipboard } from "./system/PageClipboard.ts"
import { Printer } from "./system/Printer.ts"
import { createSecrets } from "./system/secrets/createSecrets.ts"
import { SystemAppearance } from "./system/SystemAppearance.ts"
import { SystemPower } from "./system/SystemPower.ts"
import { userFiles } from "./system/userFiles.ts"
import { BusTrayIcon } from "./tray/BusTrayIcon.ts"
import { noUpdater } from "./updater/noUpdater.ts"
import { ShellView } from "./views/ShellView.ts"
import { ViewProfiles } from "./views/ViewProfiles.ts"
import { Focus } from "./windows/Focus.ts"
import { ShellWindow, type Desktop } from "./windows/ShellWindow.ts"
import { ChannelPort } from "./wire/ChannelPort.ts"
import { ChannelTable } from "./wire/ChannelTable.ts"
import { X11Desktop } from "./x11/X11Desktop.ts"

/** Its first call loads a library, which must not hold up the first window. */
const powerDelayMs = 5000

export class ShellApp extends Emitter<AppEvents> implements App {
  readonly name: string
  readonly version: string
  readonly isPackaged: boolean
  readonly paths: Paths
  readonly channels = new ChannelTable()
  readonly session: ProfileSession
  /**
   * Fields are set before the constructor's body runs, so `session` does not exist yet here. The
   * function looks it up only when a theme comes.
   */
  readonly appearance = new SystemAppearance((theme) => this.session.theme.show(theme))
  readonly power = new SystemPower()
  readonly secrets: Secrets
  readonly clipboard: Clipboard
  readonly links: Links
  readonly files = userFiles
  readonly notifications: Notifications
  readonly privacy = browserPrivacy
  readonly loginItem = noLoginItem
  readonly updater = noUpdater
  readonly menus: ShellMenus
  readonly isOnline = isOnline
  readonly startHelper = startHelper
  readonly isHeadless: boolean
  readonly #windows = new Set<ShellWindow>()
  readonly #lock: InstanceLock
  readonly #ending: Ending
  readonly #addresses: Addresses
  readonly #switches: Map<string, string | undefined>
  readonly #displays = new Displays(() => this.emit("displays-changed"))
  readonly #desktop: Desktop
  readonly #messageBoxes: MessageBoxes
  readonly #badge = new BusBadge()
  readonly #viewProfiles: ViewProfiles
  readonly #printer: Printer

  constructor({
    name,
    version,
    isPackaged,
    domain,
    userDataDirName,
    isHeadless = false,
    privateHosts,
    userAgentSuffix = "",
    style = "",
    boxStyle = () => "",
    boxIcon,
    menuTexts = () => englishTexts,
    folderTexts = () => englishFolderTexts
  }: AppOptions) {
    super()
    this.name = name
    this.version = version
    this.isPackaged = isPackaged
    this.isHeadless = isHeadless
    this.paths = findPaths(userDataDirName)
    this.#addresses = new Addresses(domain)
    // One object for the main session and the views, so both follow the same rules for hosts. Its
    // switches come after `class` in the map below and would replace it if they had the same name.
    const hosts = new PrivateHosts(privateHosts)
    // Linux desktops sort windows and find their icon by this name.
    this.#switches = new Map([["class", name], ...hosts.browserSwitches])
    this.session = new ProfileSession(this.#addresses, this.channels, {
      folder: this.paths.sessionData,
      isHeadless,
      switches: this.#switches,
      privateHosts: hosts,
      userAgentSuffix,
      crashDumps: this.paths.crashDumps
    })
    this.#viewProfiles = new ViewProfiles({
      folder: join(this.paths.userData, "views"),
      domain,
      privateHosts: hosts,
      appearance: this.appearance,
      // A function, as the displays are not known yet and may change. Scales of 1.25 and 2 give 2;
      // a lone 0.75, or no display at all, gives 1.
      highestScale: () => Math.max(1, ...this.displays.map(({ scaleFactor }) => scaleFactor))
    })
    this.#printer = new Printer(join(this.paths.userData, "printer"), domain)
    createPrivateFolders(this.paths)
    this.secrets = createSecrets(name, this.paths.userData)
    this.clipboard = new PageClipboard(this.session)
    this.menus = new ShellMenus({
      style,
      texts: menuTexts,
      copy: (text) => void this.clipboard.write({ text }).catch(ignore),
      // `#ending` is made further down, which is fine as long as this runs only on a user's
      // choice, after the constructor.
      quit: () => this.quit(),
      showAbout: (window) => {
        const message = `${name} ${version}`
        const box = { type: "info", title: name, message, buttons: ["OK"] } as const
        this.showMessageBox(window, box).catch(ignore)
      }
    })
    // One object for all windows. They share its `focus`, which is how `focusedWindow` can answer
    // for the whole app.
    this.#desktop = {
      focus: new Focus(),
      x11: new X11Desktop(),
      displays: this.#displays,
      appearance: this.appearance,
      menus: this.menus
    }
    this.#messageBoxes = new MessageBoxes({
      session: this.session,
      displays: this.#displays,
      x11: this.#desktop.x11,
      appearance: this.appearance,
      // `boxStyle` is asked again at each call, so its text may change while the app runs; `style`
      // stays as it was given and comes last.
      style: () => boxStyle() + style,
      folderTexts,
      ...(boxIcon && { icon: boxIcon })
    })
    const linkReceiver = { name, command: ownCommand() }
    this.links = {
      openExternal,
      applicationFor,
      // Callers name only the scheme; the app's name and the command that starts it are filled in
      // from here.
      claimScheme: (scheme) => claimScheme(scheme, linkReceiver)
    }
    this.notifications = process.platform === "linux" ? new BusNotifications(name) : noNotifications
    // When another launch hands over its data, this app tells it as `second-instance`, with the
    // arguments and folder of that launch, not its own.
    this.#lock = new InstanceLock(join(this.paths.userData, "instance"), (launch) => {
      this.emit("second-instance", launch.argv, launch.workingDirectory, launch.additionalData)
    })
    // Gets functions instead of the parts themselves, so that the ending deals with the windows
    // open at that moment.
    this.#ending = new Ending({
      events: this,
      windows: () => this.windows,
      tellSessionEnd: (event) => {
        // `windows` gives a copy, so a window that closes in answer to the event does not disturb
        // the loop.
        for (const window of this.windows) window.emit("session-end", event)
      },
      closeBrowser: async () => {
        // All four are begun at once and waited for together. If one fails, the wait fails with
        // it, though the others still run on.
        await Promise.all([
          this.session.close(),
          this.#viewProfiles.close(),
          this.#printer.close(),
          this.#desktop.x11.leaveClipboard()
        ])
      },
      leaveLockNext: () => this.#lock.leaveNext(),
      releaseLock: () => this.#lock.release()
    })
    // Comes last, since a signal may set off the functions above, and they reach for parts that
    // must exist by then.
    this.#ending.followSignals()
  }

  get windows(): readonly ShellWindow[] {
    // A copy, so a list that a caller holds does not change when windows open or close.
    return [...this.#windows]
  }

  get focusedWindow(): ShellWindow | null {
    return this.#desktop.focus.window
  }

  registerScheme(scheme: string, { guestHosts }: SchemePrivileges): void {
    this.#addresses.addScheme(scheme, guestHosts)
  }

  appendSwitch(name: string, value?: string): void {
    // The session was given this same map in the constructor. A name set twice keeps the last
    // value, so `class` here would replace the app's name.
    this.#switches.set(name, value)
  }

  async start(): Promise<void> {
    const { process } = await this.session.browser()
    // Asked at once; when the browser cannot start, the session knows why.
    const displays = this.#displays.follow(process.protocol)
    // Marks a failure as handled while `session.start` is still awaited; otherwise Node would
    // report an unhandled rejection. The failure is not lost: `await displays` below throws it,
    // unless the session has failed first with its own error.
    displays.catch(() => {})
    await this.session.start()
    await displays
    // Reached only when both the session and the displays are ready. `unref` keeps the waiting
    // timer from holding the process open.
    setTimeout(() => void this.power.watch(), powerDelayMs).unref()
  }

  requestSingleInstanceLock(additionalData?: unknown): Promise<boolean> {
    // What the app that holds the lock needs to act for this launch; its `second-instance` event
    // carries the same three values.
    const launch = { argv: process.argv, workingDirectory: process.cwd(), additionalData }
    return this.#lock.request(launch)
  }

  openWindow(options: WindowOptions): ShellWindow {
    const window = new ShellWindow(this.session, this.#desktop, options)
    this.#windows.add(window)
    // The set is the app's own list of open windows, so a closed one must leave it, or `windows`
    // would go on naming it.
    window.on("closed", () => this.#windows.delete(window))
    window.on("focus", () => this.emit("browser-window-focus", window))
    window.on("blur", () => this.emit("browser-window-blur", window))
    // Both events run their listeners before this method returns, so they can prepare the window
    // and its page before the caller gets it.
    this.emit("browser-window-created", window)
    this.emit("page-created", window.page)
    return window
  }

  sessionOf(partition: string): ProfileSession {
    return this.#viewProfiles.get(partition)
  }

  forgetViews(): Promise<void> {
    return this.#viewProfiles.forget()
  }

  openView({ window, session }: ViewOptions): ShellView {
    // The options are typed by interface, but a view works with the insides of these two classes,
    // so anything else is refused before something is made.
    if (!(window instanceof ShellWindow && session instanceof ProfileSession)) {
      throw new TypeError("A view needs a window and a session of this app")
    }
    // The app's own pages live in the main session, and a view must not share it. `sessionOf`
    // gives one that fits.
    if (session === this.session) throw new Error("A view needs a session of its own")
    const view = new ShellView(session, window, this)
    this.#viewProfiles.keepFor(session, view)
    return view
  }

  get displays(): readonly Display[] {
    return this.#displays.all
  }

  displayNearest(place: Point | Rectangle): Display {
    return this.#displays.nearest(place)
  }

  async cursorPosition(): Promise<Point | null> {
    const pixels = await this.#desktop.x11.cursorPosition()
    if (!pixels) return null
    // On an X server all displays have the same scale.
    const { scaleFactor } = this.#displays.nearest({ x: 0, y: 0 })
    // X counts in pixels, the app in scaled units: at a scale of 1.5, pixel 3000, 1500 becomes
    // 2000, 1000.
    return { x: pixels.x / scaleFactor, y: pixels.y / scaleFactor }
  }

  findTypingPlace(): TypingPlace {
    // Who runs the app without a window does not expect it to type into other programs.
    const found = this.isHeadless ? null : this.#desktop.x11.findTypingPlace()
    return {
      // The search has begun when `findTypingPlace` was called, and each paste waits for that same
      // result. So the text goes to the place found then, even if the user has moved on. Without a
      // place it lands on the clipboard, and "copied" tells the caller that nothing was typed.
      paste: async (text, options) => {
        const place = await found
        if (place) return place.paste(text, options)
        await this.clipboard.write({ text })
        return "copied"
      }
    }
  }

  async findGlobalKeys(introduce: () => Promise<string>): Promise<GlobalKeys | null> {
    // Who runs the app without a window does not expect it to take keys from other programs.
    if (this.isHeadless) return null
    // Grabs on the X server come first. Only when there are none, and only on Linux, is the portal
    // asked; `introduce` is for the portal alone. Elsewhere the answer is null, and the caller has
    // no global keys.
    const grabs = await this.#desktop.x11.keyGrabs()
    return grabs ?? (process.platform === "linux" ? BusShortcutPortal.find(introduce) : null)
  }

  showMessageBox(owner: AppWindow | null, box: MessageBox, signal?: AbortSignal): Promise<number> {
    return this.#messageBoxes.show(owner, box, signal)
  }

  showTextQuestion(
    owner: AppWindow | null,
    question: TextQuestion,
    signal?: AbortSignal
  ): Promise<readonly string[] | null> {
    return this.#messageBoxes.askForTexts(owner, question, signal)
  }

  async showFolderDialog(owner: AppWindow | null, title: string): Promise<string | null> {
    // Lets the desktop's dialog stand above its owner. Without an owner, or with one of another
    // class, there is no window to name.
    const below = owner instanceof ShellWindow ? await owner.x11Window : null
    const answer = !this.isHeadless && (await askDesktop(title, below))
    // Exactly `false` means that the desktop was not asked or showed no dialog, and the app's own
    // takes over. Null must not be treated alike: it goes back to the caller, who would otherwise
    // see a second dialog after the first.
    return answer === false ? this.#messageBoxes.askForFolder(owner, title) : answer
  }

  async findTrayHost(): Promise<TrayHost> {
    return this.isHeadless ? "none" : findTrayHost()
  }

  createTrayIcon(picture: Uint8Array): TrayIcon | null {
    // Null tells the caller to do without an icon; nothing is thrown.
    if (this.isHeadless || process.platform !== "linux") return null
    return new BusTrayIcon({ name: this.name, picture })
  }

  showBadge(desktopEntry: string, count: number): void {
    if (this.isHeadless || process.platform !== "linux") return
    void this.#badge.show(desktopEntry, count)
  }

  printPage(answer: ServeHost, signal?: AbortSignal): Promise<string> {
    return this.#printer.print(answer, signal)
  }

  async listProcesses(): Promise<readonly AppProcess[]> {
    const browsers = await Promise.all([
      this.session.listProcesses(),
      this.#viewProfiles.listProcesses()
    ])
    // The costs are left out of the type here because they are measured afterwards, for all
    // processes in one go.
    const processes: readonly Omit<AppProcess, "cpuSeconds" | "memoryKb">[] = [
      { pid: process.pid, type: "main" },
      ...browsers.flat().map(([pid, type]) => ({ pid, type })),
      ...listHelpers().map(([pid, name]) => ({ pid, type: "helper", name }))
    ]
    const costs = await measureProcesses(processes.map(({ pid }) => pid))
    return processes.flatMap((one) => {
      const cost = costs.get(one.pid)
      // A process may end between the listing and the measuring. One without costs is left out
      // instead of shown with zeros: of 10, 11 and 12, with costs for 10 and 12, two entries
      // remain.
      return cost ? [{ ...one, ...cost }] : []
    })
  }

  createPorts(): readonly [Port, Port] {
    return ChannelPort.pair()
  }

  quit(): void {
    // Returns before the ending is done, as do `exit` and its code below; what must happen first
    // cannot simply follow the call.
    void this.#ending.quit()
  }

  exit(code: number): void {
    void this.#ending.exit(code)
  }

  relaunch(args?: readonly string[]): void {
    this.#ending.relaunch(args)
  }
}
