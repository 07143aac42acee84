import {
  PRESENTATION_PPTX_MEDIA_TYPE,
  SPREADSHEET_WORKBOOK_MEDIA_TYPE
} from "#shared/records/canvas/canvasFileNames.ts"

/** How the file of a format comes about. */
export const EXPORT_METHODS = {
  /** The service gives its content, and the app packs it. */
  PROCESS: "process",
  /** The service gives its address. */
  FETCH: "fetch",
  /** The app makes it. */
  LOCAL: "local"
} as const

export type ExportMethod = (typeof EXPORT_METHODS)[keyof typeof EXPORT_METHODS]

export interface ExportItem {
  /** As the service calls the format. */
  readonly kind: string
  /** A name that is the same in every language. */
  readonly label: string
  readonly extension: string
  readonly mimeType: string
  readonly method: ExportMethod
}

const item = (
  kind: string,
  label: string,
  mimeType: string,
  method: ExportMethod = EXPORT_METHODS.LOCAL,
  extension = kind
): ExportItem => ({ kind, label, extension, mimeType, method })

const markdown = item("markdown", "Markdown", "text/markdown;charset=utf-8", "local", "md")
const svg = item("svg", "SVG", "image/svg+xml")

/** By type of document, in the order in which they are offered. */
const itemsByType: Readonly<Record<string, readonly ExportItem[]>> = {
  "text/markdown": [
    markdown,
    item("docx", "Word", "application/vnd.openxmlformats-officedocument.wordprocessingml.document"),
    item("pdf", "PDF", "application/pdf")
  ],
  slides: [markdown],
  table: [
    item("csv", "CSV", "text/csv;charset=utf-8", EXPORT_METHODS.FETCH),
    item("xlsx", "Excel", SPREADSHEET_WORKBOOK_MEDIA_TYPE, EXPORT_METHODS.PROCESS)
  ],
  mermaid: [svg],
  "image/svg+xml": [svg],
  "text/html": [item("html", "HTML", "text/html;charset=utf-8")],
  react: [item("zip", "ZIP", "application/zip")],
  spreadsheet: [item("xlsx", "Excel", SPREADSHEET_WORKBOOK_MEDIA_TYPE)],
  presentation: [
    // First: other programs open it.
    item("pptx", "PowerPoint", PRESENTATION_PPTX_MEDIA_TYPE),
    item("pdf", "PDF", "application/pdf")
  ]
}

/** File extension, name, and what assistants call the language besides. */
const languages: readonly (readonly [extension: string, label: string, ...aliases: string[]])[] = [
  ["c", "C"],
  ["cpp", "C++", "c++", "cxx"],
  ["cs", "C#", "csharp", "c#"],
  ["css", "CSS"],
  ["dart", "Dart"],
  ["diff", "Diff", "patch"],
  ["go", "Go", "golang"],
  ["html", "HTML", "htm"],
  ["java", "Java"],
  ["js", "JavaScript", "javascript", "node", "mjs"],
  ["json", "JSON", "jsonc"],
  ["jsx", "JSX"],
  ["kt", "Kotlin", "kotlin"],
  ["lua", "Lua"],
  ["md", "Markdown", "markdown"],
  ["php", "PHP"],
  ["ps1", "PowerShell", "powershell"],
  ["py", "Python", "python", "python3"],
  ["r", "R"],
  ["rb", "Ruby", "ruby"],
  ["rs", "Rust", "rust"],
  ["scala", "Scala"],
  ["scss", "SCSS", "sass"],
  ["sh", "Shell", "bash", "shell", "zsh"],
  ["sql", "SQL", "postgresql", "mysql"],
  ["swift", "Swift"],
  ["toml", "TOML"],
  ["ts", "TypeScript", "typescript"],
  ["tsx", "TSX"],
  ["txt", "Text", "text", "plaintext"],
  ["xml", "XML"],
  ["yaml", "YAML", "yml"]
]

const codeItems = new Map(
  languages.map(([extension, label]) => [
    extension,
    item(extension, label, "text/plain;charset=utf-8")
  ])
)
const codeKinds = new Map(
  languages.flatMap(([extension, , ...aliases]) =>
    [extension, ...aliases].map((name) => [name, extension] as const)
  )
)

export interface ExportedCanva {
  readonly canvaType: string | null | undefined
  /** Of code. */
  readonly language?: string | null | undefined
}

/** The files that a document can be taken away as. */
export function getExportTypes({ canvaType, language }: ExportedCanva): readonly ExportItem[] {
  if (!canvaType) return []
  if (canvaType !== "code") {
    return Object.hasOwn(itemsByType, canvaType) ? (itemsByType[canvaType] ?? []) : []
  }
  if (!language) return [...codeItems.values()]
  const known = codeItems.get(codeKinds.get(language.toLowerCase()) ?? "")
  return known ? [known] : []
}
