import look from "../look.css?raw"
import { watchContextMenus } from "../menu/watchContextMenus.ts"
import boxStyle from "../message-box/message-box.css?raw"
import { parseStyle } from "../parseStyle.ts"
import { watchInput } from "../watchInput.ts"
import listStyle from "./folder-list.css?raw"
import { FolderList } from "./FolderList.ts"
import type { FolderListDrawing, FolderListing, FolderStep } from "./messages.ts"

/** Fills the window's empty document. Each call of the result shows a folder and gives what is next. */
export default function openFolderList({
  title,
  texts,
  style
}: FolderListDrawing): (listing: FolderListing) => Promise<FolderStep> {
  document.title = title
  document.adoptedStyleSheets = [look, boxStyle, listStyle, style].map(parseStyle)
  document.body.role = "dialog"
  document.body.ariaLabel = title
  const heading = document.createElement("h1")
  heading.append(title)
  const list = new FolderList(texts)
  document.body.append(heading, list.element)
  // The window is none of a browser: no menu and no keys of one.
  watchContextMenus(() => {})
  watchInput(() => {})
  return (listing) => list.show(listing)
}
