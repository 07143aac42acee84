import { homedir } from "node:os"
import type { ProtocolSession } from "../browser/Protocol.ts"
import type { Displays } from "../displays/Displays.ts"
import { walkFolders } from "../folder-dialog/walkFolders.ts"
import type { FolderListDrawing, FolderTexts } from "../in-page/folder-list/messages.ts"
import openFolderList from "../in-page/folder-list/openFolderList.ts?script"
import type { TextQuestionDrawing } from "../in-page/message-box/askForTexts.ts"
import askForTexts from "../in-page/message-box/askForTexts.ts?script"
import type { MessageBoxDrawing } from "../in-page/message-box/askUser.ts"
import askUser from "../in-page/message-box/askUser.ts?script"
import type { AppWindow } from "../interface/AppWindow.ts"
import type { MessageBox, TextQuestion } from "../interface/Menu.ts"
import type { Appearance } from "../interface/System.ts"
import { ignore, type AdoptTarget } from "../pages/PageTargets.ts"
import type { ProfileSession } from "../session/ProfileSession.ts"
import { ShellWindow } from "../windows/ShellWindow.ts"
import type { X11Desktop } from "../x11/X11Desktop.ts"
import { askInWindow } from "./askInWindow.ts"
import { boxDocument } from "./boxDocument.ts"
import { callBox } from "./callBox.ts"

export interface BoxSurroundings {
  readonly session: ProfileSession
  readonly displays: Displays
  readonly x11: X11Desktop
  readonly appearance: Pick<Appearance, "theme">
  /** The app's own style sheet, see look.css. */
  readonly style: () => string
  /** The address of a picture for the window, or nothing. */
  readonly icon?: () => string
  readonly folderTexts: () => FolderTexts
}

/** The name that the browser gives to the windows of message boxes. */
const windowName = boxDocument.replace("data:", "").replaceAll("/", "_")

export class MessageBoxes {
  #surroundings: BoxSurroundings

  constructor(surroundings: BoxSurroundings) {
    this.#surroundings = surroundings
  }

  /** The index of the pressed button; -1 when the box was closed and has no cancel button. */
  async show(owner: AppWindow | null, box: MessageBox, signal?: AbortSignal): Promise<number> {
    const drawing: MessageBoxDrawing = { ...box, style: this.#surroundings.style() }
    const expression = `(() => { ${askUser}\nreturn script(${JSON.stringify(drawing)}) })()`
    const pressed = await this.#ask(
      owner,
      (session) => callBox<number>(session, expression),
      signal
    )
    return pressed ?? box.cancelButton ?? -1
  }

  /** What the user has written into each field, or null when they give up. */
  askForTexts(
    owner: AppWindow | null,
    question: TextQuestion,
    signal?: AbortSignal
  ): Promise<readonly string[] | null> {
    const drawing: TextQuestionDrawing = { ...question, style: this.#surroundings.style() }
    const expression = `(() => { ${askForTexts}\nreturn script(${JSON.stringify(drawing)}) })()`
    return this.#ask(owner, (session) => callBox<readonly string[]>(session, expression), signal)
  }

  /** For desktops that have no dialog for folders. Null when the user chooses none. */
  askForFolder(owner: AppWindow | null, title: string): Promise<string | null> {
    const texts = this.#surroundings.folderTexts()
    const drawing: FolderListDrawing = { title, texts, style: this.#surroundings.style() }
    return this.#ask(owner, async (session) => {
      const open = `showFolder = script(${JSON.stringify(drawing)})`
      await callBox(session, `void (() => { ${openFolderList}\n${open} })()`)
      return walkFolders(homedir(), (listing) =>
        callBox(session, `showFolder(${JSON.stringify(listing)})`)
      )
    })
  }

  #ask<Answer>(
    owner: AppWindow | null,
    ask: (session: ProtocolSession) => Promise<Answer | null>,
    signal?: AbortSignal
  ): Promise<Answer | null> {
    const { session, displays, appearance } = this.#surroundings
    const below = owner?.isVisible() && !owner.isMinimized() ? owner : null
    const place = owner?.getBounds() ?? { x: 0, y: 0 }
    const box = {
      open: (address: string, adopt: AdoptTarget) => session.openWindow(address, adopt),
      over: below?.getBounds() ?? displays.nearest(place).workArea,
      theme: appearance.theme,
      onShown: () => {
        if (below instanceof ShellWindow) void this.#keepAbove(below)
      }
    }
    const askWithIcon = (opened: ProtocolSession): Promise<Answer | null> => {
      void callBox(opened, this.#showIcon()).catch(ignore)
      return ask(opened)
    }
    return askInWindow(box, askWithIcon, signal)
  }

  /** Desktops draw it beside the title and in their list of windows. */
  #showIcon(): string {
    const link = { rel: "icon", href: this.#surroundings.icon?.() ?? "data:," }
    return `void document.head.append(Object.assign(document.createElement("link"), ${JSON.stringify(link)}))`
  }

  /** Where there is an X server, a box stays above its owner and holds the focus until it closes. */
  async #keepAbove(owner: ShellWindow): Promise<void> {
    const found = this.#surroundings.x11.findWindow(windowName)
    const [window, below] = await Promise.all([found, owner.x11Window])
    if (window && below) await window.setOwner(below, { isModal: true })
  }
}
