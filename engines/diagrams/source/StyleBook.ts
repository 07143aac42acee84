import { readShapeStyle, type ShapeStyle } from "./readShapeStyle.ts"

const assignment = /^([^\s,]+(?:\s*,\s*[^\s,]+)*)\s+(.+)$/

/** What a source says about looks: `classDef`, `class` and `style`, and the classes after ":::". */
export class StyleBook {
  readonly #command: RegExp

  /** In class diagrams "class" means something else, and gives its looks by another word. */
  constructor(classWord: "class" | "cssClass" = "class") {
    this.#command = new RegExp(`^(classDef|${classWord}|style)\\s+(.+?);?$`)
  }

  readonly #classes = new Map<string, string>()
  readonly #classesOf = new Map<string, string[]>()
  readonly #own = new Map<string, string>()

  /** Reads a line that speaks of looks. False for every other line. */
  read(line: string): boolean {
    const [, command, rest] = this.#command.exec(line) ?? []
    const [, names = "", value = ""] = assignment.exec(rest ?? "") ?? []
    if (!names) return false
    const list = names.replaceAll('"', "").split(",")
    for (const name of list.map((part) => part.trim())) {
      if (command === "classDef") this.#classes.set(name, value)
      else if (command === "style") this.#own.set(name, `${this.#own.get(name) ?? ""}${value};`)
      else this.addClass(name, value)
    }
    return true
  }

  addClass(id: string, name: string): void {
    const names = this.#classesOf.get(id)
    if (names) names.push(...name.split(","))
    else this.#classesOf.set(id, name.split(","))
  }

  styleOfClass(name: string): ShapeStyle {
    return readShapeStyle(this.#classes.get(name) ?? "")
  }

  /** That of the class "default", then that of its classes, then its own. */
  styleOf(id: string): ShapeStyle {
    return this.#read(id, ["default", ...(this.#classesOf.get(id) ?? [])])
  }

  /** The same for what stands around others, which has no defaults. */
  styleOfGroup(id: string): ShapeStyle {
    return this.#read(id, this.#classesOf.get(id) ?? [])
  }

  #read(id: string, classes: readonly string[]): ShapeStyle {
    const declarations = [
      ...classes.map((name) => this.#classes.get(name.trim())),
      this.#own.get(id)
    ]
    return readShapeStyle(declarations.filter(Boolean).join(";"))
  }
}
