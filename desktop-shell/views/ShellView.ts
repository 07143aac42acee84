import { Emitter } from "../Emitter.ts"
import type { ShellWorld } from "../in-page/messages.ts"
import { PickerChannels, type PickerRequest, type ViewReport } from "../in-page/views/messages.ts"
import type { Rectangle } from "../interface/geometry.ts"
import type { MenuRole } from "../interface/Menu.ts"
import type { Frame } from "../interface/Page.ts"
import type { Clipboard } from "../interface/System.ts"
import type { CornerRadii, View, ViewEvents } from "../interface/View.ts"
import type { ShellMenus } from "../menus/ShellMenus.ts"
import { ignore, type PageTarget } from "../pages/PageTargets.ts"
import { ShellPage } from "../pages/ShellPage.ts"
import type { ProfileSession } from "../session/ProfileSession.ts"
import type { ShellWindow } from "../windows/ShellWindow.ts"
import { answerDialogs } from "./answerDialogs.ts"
import { answerFileFields } from "./answerFileFields.ts"
import { ViewInputs } from "./ViewInputs.ts"
import { ViewPictures } from "./ViewPictures.ts"

/** The browser's own lists are windows, which no picture shows: these are part of the page. */
const drawnLists = `select:not([multiple], [size]) {
  &, &::picker(select) { appearance: base-select }
}`
const lookEvents = ["show", "hide", "minimize", "restore"] as const

let lastId = 0

/** A page of a browser without windows: another one's page draws it, and says what the user does there. */
export class ShellView extends Emitter<ViewEvents> implements View {
  readonly page: ShellPage
  readonly #id = ++lastId
  readonly #window: ShellWindow
  readonly #inputs: ViewInputs
  readonly #pictures: ViewPictures
  #bounds: Rectangle = { x: 0, y: 0, width: 0, height: 0 }
  #cornerRadii: CornerRadii = [0, 0, 0, 0]
  #isVisible = false
  #isClosed = false
  #picking: Frame | null = null
  readonly #update = (): void => void this.#place().catch(ignore)
  readonly #closeWithWindow = (): void => this.close()

  constructor(
    session: ProfileSession,
    window: ShellWindow,
    { menus, clipboard }: { readonly menus: ShellMenus; readonly clipboard: Clipboard }
  ) {
    super()
    this.#window = window
    this.page = new ShellPage(session, {
      bridgeScript: "",
      open: (address, adopt) =>
        session.openWindow(address, (target) => {
          adopt(target)
          this.#follow(target)
        }),
      look: () => {},
      rename: () => {},
      paint: () => {},
      seeSystem: () => {},
      openTextMenu: (_frame, target) => {
        const edit = (role: MenuRole) => void this.edit(role).catch(ignore)
        void menus.popupViewMenu(window, target, edit)
      },
      hearView: () => {},
      askToClose: () => this.close(),
      end: () => this.close()
    })
    this.#inputs = new ViewInputs(this.page, clipboard, (cursor) => {
      this.#callWindow("setViewCursor", this.#id, cursor)
    })
    this.#pictures = new ViewPictures(this.page, (picture) => {
      window.page.mainFrame?.wire?.sendPicture({ view: this.#id, ...picture })
    })
    this.page.on("render-process-gone", () => this.#callWindow("clearView", this.#id))
    this.page.on("dom-ready", () => {
      this.#update()
      this.page.insertStyleSheet(drawnLists).catch(ignore)
    })
    // The next document of the window's page knows nothing of the views over the last one.
    window.page.on("dom-ready", this.#update)
    for (const event of lookEvents) window.on(event, this.#update)
    window.once("closed", this.#closeWithWindow)
    window.views.set(this.#id, this)
    window.emit("view-opened", this)
  }

  setBounds(bounds: Rectangle): void {
    this.#bounds = bounds
    this.#update()
  }

  setCornerRadii(radii: CornerRadii): void {
    this.#cornerRadii = radii
    this.#update()
  }

  show(): void {
    this.#isVisible = true
    this.#update()
  }

  hide(): void {
    this.#isVisible = false
    this.#update()
  }

  focus(): void {
    this.#callWindow("focusView", this.#id)
  }

  isVisible(): boolean {
    return this.#isVisible
  }

  /** Cuts, copies, pastes and the like, where the focus is in the view's page. */
  async edit(role: MenuRole): Promise<void> {
    await this.#inputs.edit(role)
  }

  close(): void {
    if (this.#isClosed) return
    this.#isClosed = true
    this.#isVisible = false
    this.#update()
    const { target } = this.page
    void target?.protocol.send("Target.closeTarget", { targetId: target.targetId }).catch(ignore)
    this.page.destroy()
    this.#window.views.delete(this.#id)
    this.#window.page.off("dom-ready", this.#update)
    for (const event of lookEvents) this.#window.off(event, this.#update)
    this.#window.off("closed", this.#closeWithWindow)
    this.emit("closed")
  }

  /** For a field of one of the view's documents. */
  openPicker(frame: Frame, request: PickerRequest): void {
    this.#picking = frame
    this.#callWindow("openPicker", this.#id, request)
  }

  /** What the window's page tells of the view. */
  hear({ news }: ViewReport): void {
    if (news.kind === "drawn") this.#pictures.goOn(news.series)
    else if (news.kind === "picked") this.#picking?.post(PickerChannels.VALUE, news.value)
    else this.#inputs.use(news)
  }

  #follow({ session }: PageTarget): void {
    answerDialogs(session)
    answerFileFields(session, async (request) => {
      const expression = `shellWorld.pickFiles(${JSON.stringify(request)})`
      return (await this.#window.page.mainFrame?.findFilesInShellWorld(expression)) ?? []
    })
    this.#pictures.follow(session)
  }

  async #place(): Promise<void> {
    const { width, height } = this.#bounds
    const isSeen = this.#isVisible && width > 0 && height > 0
    const place = isSeen ? { ...this.#bounds, cornerRadii: this.#cornerRadii } : null
    const scale = await this.#window.page.callShellWorld("placeView", this.#id, place)
    const isDrawn = isSeen && this.#window.isVisible() && !this.#window.isMinimized()
    this.#pictures.show(isDrawn ? { width, height, scale: scale as number } : null)
  }

  #callWindow<Name extends keyof ShellWorld>(
    name: Name,
    ...args: Parameters<ShellWorld[Name]>
  ): void {
    // A window between two documents is told all of it by the next one.
    this.#window.page.callShellWorld(name, ...args).catch(ignore)
  }
}
