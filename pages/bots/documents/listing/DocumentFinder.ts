import type { BotDocument } from "#shared/records/bots/BotProject.ts"
import { byFolder } from "./byFolder.ts"
import { folderKeyOf, folderPathOf, toFileNameParts, type FolderNode, type Place } from "./paths.ts"
import { folderLabelOf } from "./rows.ts"

/** Finds documents of a long list, letter by letter, without making a row of each. */
export class DocumentFinder {
  readonly #folderKeyOf: (path: string) => string | null
  readonly #labelOf: (path: string) => string
  readonly #texts = new WeakMap<BotDocument, string>()

  constructor(place: Place) {
    this.#folderKeyOf = byFolder((folder) => {
      const steps = folderPathOf(folder, place)
      return steps && folderKeyOf(steps)
    })
    this.#labelOf = byFolder((folder) => folderLabelOf(`${folder}/`, place) ?? "")
  }

  /** Not in one of the folders inside it. */
  isRightIn({ path }: BotDocument, { key }: Pick<FolderNode, "key">): boolean {
    return this.#folderKeyOf(path) === key
  }

  /** Whether its name, its folder or its beginning has all these words. */
  matches(document: BotDocument, query: string): boolean {
    const words = query.trim().toLocaleLowerCase()
    if (words === "") return true
    const text = this.#textOf(document)
    return words.split(/\s+/).every((word) => text.includes(word))
  }

  #textOf(document: BotDocument): string {
    const known = this.#texts.get(document)
    if (known !== undefined) return known
    const { path, preview } = document
    const { fileName } = toFileNameParts(path)
    const text = `${this.#labelOf(path)} ${fileName} ${preview ?? ""}`.toLocaleLowerCase()
    this.#texts.set(document, text)
    return text
  }
}
