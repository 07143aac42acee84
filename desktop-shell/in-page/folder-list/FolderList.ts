/*
 * Draws a folder dialog and turns each turn of the user into a promise. The constructor builds the
 * fixed parts once; show then fills in a listing and stores its promise's resolve function in
 * #take. Buttons, double clicks and keys end the turn by calling #take with a step, and calls
 * after the first change nothing until show runs again. Selecting a row only moves #selected, an
 * index that #names and the drawn rows share.
 */
import { drawIcon } from "../drawIcon.ts"
import { findTyped } from "../menu/findTyped.ts"
import type { FolderListing, FolderStep, FolderTexts } from "./messages.ts"

const folderIcon = "M4 19V5.5h5.5l2 2.5H20v11z"
const leaveIcon = "M12 19V6M6.5 11.5L12 6l5.5 5.5"
/** After a pause the next letter begins another word. */
const typingPauseMs = 800

/** The folders inside a folder, to open and to choose, by mouse and by keyboard. */
export class FolderList {
  readonly element = document.createElement("div")
  #texts: FolderTexts
  #path = document.createElement("bdi")
  #rows = document.createElement("div")
  #problem = document.createElement("p")
  #newName = document.createElement("input")
  #names: readonly string[] = []
  /**
   * An index into #names and the rows alike; -1 means that none is selected.
   */
  #selected = -1
  #typed = ""
  #typedAt = 0
  /**
   * Does nothing until the first show, so an early Escape has no effect.
   */
  #take: (step: FolderStep) => void = () => {}

  constructor(texts: FolderTexts) {
    this.#texts = texts
    this.element.className = "folders"
    this.element.append(
      this.#drawPlace(),
      this.#rows,
      this.#problem,
      this.#drawNewFolder(),
      this.#drawButtons()
    )
    this.#problem.role = "alert"
    this.#rows.className = "rows"
    this.#rows.role = "listbox"
    this.#rows.tabIndex = 0
    this.#rows.addEventListener("keydown", (event) => this.#press(event))
    // On the window, so that Escape also works from the name field and the buttons.
    window.addEventListener("keydown", ({ key }) => {
      if (key === "Escape") this.#take({ type: "cancel" })
    })
  }

  show({ path, names, problem }: FolderListing): Promise<FolderStep> {
    const { promise, resolve } = Promise.withResolvers<FolderStep>()
    // Replaces the earlier resolve function: a promise not settled by then stays pending, so wait
    // for a step before the next call.
    this.#take = resolve
    this.#path.textContent = path
    this.#problem.textContent = problem && this.#texts[problem]
    this.#names = names
    this.#rows.replaceChildren(...names.map((name, index) => this.#drawRow(name, index)))
    this.#rows.scrollTop = 0
    // Must follow the new rows: the old index means nothing among them, and this also clears
    // aria-activedescendant.
    this.#select(-1)
    // After a failed creation the typed name and the focus stay, so that the name can be
    // corrected. Otherwise the list takes the focus, ready for keys.
    if (problem !== "cannotCreate") {
      this.#newName.value = ""
      this.#rows.focus()
    }
    return promise
  }

  #drawPlace(): HTMLElement {
    const place = document.createElement("div")
    place.className = "place"
    const leave = drawButton("", () => this.#take({ type: "leave" }))
    leave.title = this.#texts.parentFolder
    leave.ariaLabel = this.#texts.parentFolder
    leave.append(drawIcon(leaveIcon, ""))
    const path = document.createElement("span")
    path.append(this.#path)
    place.append(leave, path)
    return place
  }

  #drawRow(name: string, index: number): HTMLElement {
    const row = document.createElement("div")
    row.role = "option"
    row.id = `row-${index}`
    // The name goes in as a string and becomes a text node, so characters such as < show as they
    // are.
    row.append(drawIcon(folderIcon, ""), name)
    row.addEventListener("click", () => this.#select(index))
    row.addEventListener("dblclick", () => this.#take({ type: "open", name }))
    return row
  }

  #drawNewFolder(): HTMLElement {
    const { newFolder, create } = this.#texts
    const make = (): void => {
      const name = this.#newName.value.trim()
      // A name of nothing but spaces takes no step, and the dialog goes on waiting.
      if (name) this.#take({ type: "make", name })
    }
    this.#newName.placeholder = newFolder
    this.#newName.ariaLabel = newFolder
    this.#newName.addEventListener("keydown", ({ key }) => {
      if (key === "Enter") make()
    })
    const row = document.createElement("div")
    row.className = "make"
    row.append(this.#newName, drawButton(create, make))
    return row
  }

  #drawButtons(): HTMLElement {
    const { cancel, choose } = this.#texts
    const chooseButton = drawButton(choose, () => {
      // With nothing selected, #names[-1] is undefined and becomes null, which chooses the shown
      // folder itself.
      this.#take({ type: "choose", name: this.#names[this.#selected] ?? null })
    })
    chooseButton.className = "is-default"
    const buttons = document.createElement("div")
    buttons.className = "buttons"
    buttons.append(
      drawButton(cancel, () => this.#take({ type: "cancel" })),
      chooseButton
    )
    return buttons
  }

  /**
   * The focus stays on the list while aria-activedescendant names the row by its id. An index
   * without a row, such as -1, just clears the selection.
   */
  #select(index: number): void {
    const rows = this.#rows.children
    rows[this.#selected]?.removeAttribute("aria-selected")
    this.#selected = index
    const row = rows[index]
    this.#rows.setAttribute("aria-activedescendant", row?.id ?? "")
    row?.setAttribute("aria-selected", "true")
    row?.scrollIntoView({ block: "nearest" })
  }

  #press(event: KeyboardEvent): void {
    const { key, altKey, ctrlKey, metaKey, timeStamp } = event
    // This is -1 in an empty folder, and the limits below then keep the selection at -1. With
    // three names and none selected, ArrowUp gives max(-2, 0), the first row.
    const last = this.#names.length - 1
    const name = this.#names[this.#selected]
    // Tested before the plain arrows, or Alt+ArrowUp would only move the selection.
    if (key === "Backspace" || (altKey && key === "ArrowUp")) this.#take({ type: "leave" })
    else if (key === "ArrowDown") this.#select(Math.min(this.#selected + 1, last))
    else if (key === "ArrowUp") this.#select(Math.max(this.#selected - 1, Math.min(0, last)))
    else if (key === "Home") this.#select(Math.min(0, last))
    else if (key === "End") this.#select(last)
    else if (key === "Enter" && name !== undefined) this.#take({ type: "open", name })
    else if (key.length === 1 && !altKey && !ctrlKey && !metaKey) {
      // With "d" at 1000 ms and "o" at 1500 the search is for "do"; an "x" at 2400 comes 900 ms
      // later and starts anew.
      this.#typed = timeStamp - this.#typedAt > typingPauseMs ? key : this.#typed + key
      this.#typedAt = timeStamp
      const found = findTyped(this.#names, this.#typed, this.#selected)
      if (found !== -1) this.#select(found)
    } else return
    // Reached by handled keys, also by a letter that finds nothing. Others returned above and keep
    // what the browser does with them.
    event.preventDefault()
  }
}

function drawButton(label: string, press: () => void): HTMLButtonElement {
  const button = document.createElement("button")
  button.append(label)
  button.addEventListener("click", press)
  return button
}
