import { Emitter } from "../Emitter.ts"
import type { ShellWorld } from "../in-page/messages.ts"
import {
  PickerChannels,
  type PickerRequest,
  type ViewInput,
  type ViewReport
} from "../in-page/views/messages.ts"
import type { Rectangle } from "../interface/geometry.ts"
import type { MenuRole } from "../interface/Menu.ts"
import type { Frame } from "../interface/Page.ts"
import type { Clipboard, ClipboardContent } from "../interface/System.ts"
import type { CornerRadii, View, ViewEvents } from "../interface/View.ts"
import type { ShellMenus } from "../menus/ShellMenus.ts"
import { ignore, type PageTarget } from "../pages/PageTargets.ts"
import { ShellPage } from "../pages/ShellPage.ts"
import type { ProfileSession } from "../session/ProfileSession.ts"
import type { ShellWindow } from "../windows/ShellWindow.ts"
import { answerDialogs } from "./answerDialogs.ts"
import { answerFileFields } from "./answerFileFields.ts"
import { ShellBrowsing } from "./browsing/ShellBrowsing.ts"
import { ViewInputs, type PointerPlace } from "./ViewInputs.ts"
import { ViewPictures } from "./ViewPictures.ts"

/** The browser's own lists are windows, which no picture shows: these are part of the page. */
const drawnLists = `select:not([multiple], [size]) {
  &, &::picker(select) { appearance: base-select }
}`
/** As long as browsers let pages act on a click. */
const copyingMs = 5000
const lookEvents = ["show", "hide", "minimize", "restore"] as const
/** Pressed alone they mean nothing yet. */
const modifierKeys = new Set(["Alt", "AltGraph", "CapsLock", "Control", "Fn", "Meta", "Shift"])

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
  #browsing: ShellBrowsing | null = null
  /** Since when and until when the user has been at work here without a pause, as `Date.now` tells it. */
  #deeds: { readonly from: number; readonly to: number } | null = null
  /** Pixels of the window for each of the view's page. */
  #zoom = 1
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
    this.#inputs = new ViewInputs({
      page: this.page,
      toPicture: (place) => this.#toPicture(place),
      clipboard,
      showCursor: (cursor) => this.#callWindow("setViewCursor", this.#id, cursor),
      showCaret: (x, y) => {
        this.#callWindow("moveViewField", this.#id, x * this.#zoom, y * this.#zoom)
      }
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

  browse(): ShellBrowsing {
    if (!this.#browsing) {
      this.#browsing = new ShellBrowsing(this.page, {
        setZoomFactor: (factor) => {
          this.#zoom = factor
          this.#update()
        },
        toPicture: (place) => this.#toPicture(place),
        noticeProgram: () => {
          this.#deeds = null
        }
      })
      this.#update()
    }
    return this.#browsing
  }

  /** Cuts, copies, pastes and the like, where the focus is in the view's page. */
  async edit(role: MenuRole): Promise<void> {
    this.#noticeDeed()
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
    const place = {
      x: request.x * this.#zoom,
      y: request.y * this.#zoom,
      width: request.width * this.#zoom,
      height: request.height * this.#zoom
    }
    this.#callWindow("openPicker", this.#id, { ...request, ...place })
  }

  /** Something that the page has copied. As everywhere, it has a moment for that after a click or a key. */
  copy(content: unknown): void {
    const now = Date.now()
    // What a program's click has copied can arrive after the user's own.
    const at = Math.min(now, readMoment(content) ?? now)
    const isWanted = this.#deeds && this.#deeds.from <= at && now - this.#deeds.to < copyingMs
    if (isWanted) this.#inputs.copy(readCopied(content))
  }

  /** What the window's page tells of the view. */
  hear({ news }: ViewReport): void {
    if (news.kind === "drawn") {
      this.#pictures.goOn(news.series)
      return
    }
    if (isDeed(news)) this.#noticeDeed()
    if (news.kind === "picked") this.#picking?.post(PickerChannels.VALUE, news.value)
    else this.#inputs.use(this.#toPage(news))
  }

  #noticeDeed(): void {
    const now = Date.now()
    const earlier = this.#deeds
    const goesOn = earlier !== null && now - earlier.to < copyingMs
    this.#deeds = { from: goesOn ? earlier.from : now, to: now }
    this.emit("user-input")
  }

  /** The same input in the pixels of the view's page. */
  #toPage(input: ViewInput): ViewInput {
    if (input.kind !== "mouse" || this.#zoom === 1) return input
    const { x, y, deltaX, deltaY } = input
    return {
      ...input,
      x: x / this.#zoom,
      y: y / this.#zoom,
      deltaX: deltaX / this.#zoom,
      deltaY: deltaY / this.#zoom
    }
  }

  #toPicture<Place extends PointerPlace>(place: Place): Place {
    const { enlargement } = this.#pictures
    return { ...place, x: place.x * enlargement, y: place.y * enlargement }
  }

  #follow(target: PageTarget): void {
    const { session } = target
    this.#browsing?.follow(target)
    answerDialogs(session, (question) => this.#browsing?.hearDialog(session, question) ?? false)
    answerFileFields(session, async (request) => {
      const expression = `shellWorld.pickFiles(${JSON.stringify(request)})`
      return (await this.#window.page.mainFrame?.findFilesInShellWorld(expression)) ?? []
    })
    this.#pictures.follow(session)
  }

  async #place(): Promise<void> {
    const { width, height } = this.#bounds
    const isSeen = this.#isVisible && width > 0 && height > 0
    const look = {
      cornerRadii: this.#cornerRadii,
      ...(this.#browsing && { showsComposition: true })
    }
    const place = isSeen ? { ...this.#bounds, ...look } : null
    const scale = await this.#window.page.callShellWorld("placeView", this.#id, place)
    const isDrawn = isSeen && this.#window.isVisible() && !this.#window.isMinimized()
    const zoom = this.#zoom
    this.#pictures.show(isDrawn ? { width, height, scale: scale as number, zoom } : null)
  }

  #callWindow<Name extends keyof ShellWorld>(
    name: Name,
    ...args: Parameters<ShellWorld[Name]>
  ): void {
    // A window between two documents is told all of it by the next one.
    this.#window.page.callShellWorld(name, ...args).catch(ignore)
  }
}

function readMoment(copied: unknown): number | undefined {
  const { at } = (copied ?? {}) as { readonly at?: unknown }
  return typeof at === "number" ? at : undefined
}

/** Any script of the page can have sent it. */
function readCopied(value: unknown): ClipboardContent {
  const { text, html, png } = (value ?? {}) as Readonly<Record<string, unknown>>
  return {
    ...(typeof text === "string" && { text }),
    ...(typeof html === "string" && { html }),
    ...(typeof png === "string" && { png: Buffer.from(png, "base64") })
  }
}

/** Whether the user has done something, and not only moved the pointer or let go of a key. */
function isDeed(news: Exclude<ViewReport["news"], { readonly kind: "drawn" }>): boolean {
  if (news.kind === "mouse") return news.type === "mousePressed" || news.type === "mouseWheel"
  if (news.kind === "key") return news.type !== "keyUp" && !modifierKeys.has(news.key)
  return true
}
