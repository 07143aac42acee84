import { globSync, mkdirSync, readFileSync, rmSync, writeFileSync } from "node:fs"
import { dirname, posix, sep } from "node:path"
import { desktopSections } from "#shared/i18n/desktopSections.ts"

const folders = { app: "pages/catalogues", desktop: "shared/i18n/catalogues" }

/**
 * Joins all texts, which stand as `LOCALE.json` beside what says them, into two catalogues for each
 * language: the app's, and the part that the main process and small pages need. Only a new file, a new
 * language and a new section of the main process ask for another run.
 */
export function writeCatalogues(): void {
  for (const folder of Object.values(folders)) {
    rmSync(folder, { recursive: true, force: true })
    mkdirSync(folder, { recursive: true })
  }
  for (const [path, text] of catalogueModules()) writeFileSync(path, text)
}

/** The texts of one folder in one language. */
interface TextFile {
  readonly path: string
  readonly locale: string
  readonly sections: readonly string[]
}

/** The text of each generated module, by its path. */
export function catalogueModules(): ReadonlyMap<string, string> {
  const files = findTextFiles()
  const modules = new Map<string, string>()
  const locales = [...new Set(files.map(({ locale }) => locale))]
  for (const locale of locales) {
    const own = files.filter((file) => file.locale === locale)
    modules.set(`${folders.app}/${locale}.ts`, appCatalogue(own))
    modules.set(`${folders.desktop}/${locale}.ts`, desktopCatalogue(own))
  }
  const translated = locales.filter((locale) => locale !== "en")
  modules.set(`${folders.app}/translations.ts`, loaders("app", translated))
  modules.set(`${folders.desktop}/translations.ts`, loaders("desktop", translated))
  return new Map(
    [...modules].map(([path, text]) => [path, `// Written by \`npm run generate\`.\n${text}`])
  )
}

function findTextFiles(): TextFile[] {
  const paths = globSync("{pages,shared}/**/*.json").map((path) => path.split(sep).join("/"))
  return paths.toSorted().flatMap((path) => {
    const locale = /\/([a-z]{2}(?:-[A-Z]{2})?)\.json$/.exec(path)?.[1]
    if (!locale) return []
    const texts = JSON.parse(readFileSync(path, "utf8")) as object
    return { path, locale, sections: Object.keys(texts) }
  })
}

function appCatalogue(files: readonly TextFile[]): string {
  const imports = files.map(
    ({ path }) =>
      `import ${variableOf(path)} from "${specifier(folders.app, path)}" with { type: "json" }\n`
  )
  const parts = files.map(({ path }) => variableOf(path))
  return catalogue("#shared/i18n/messages.ts", imports, parts)
}

/** Takes sections one by one, so that a build keeps only those. */
function desktopCatalogue(files: readonly TextFile[]): string {
  const imports: string[] = []
  const parts: string[] = []
  for (const { path, sections } of files) {
    const name = variableOf(path)
    const taken = sections.filter((section) => desktopSections.includes(section))
    // What the main process says stands in `shared/`, where it may look.
    if (taken.length === 0 || !path.startsWith("shared/")) continue
    imports.push(`import * as ${name} from "${specifier(folders.desktop, path)}"\n`)
    const entries = taken.map((section) => `    ${section}: ${name}.${section}`)
    parts.push(`${name}: {\n${entries.join(",\n")}\n  }`)
  }
  return catalogue("../messages.ts", imports, parts)
}

/** How a module of one folder names a file. */
function specifier(folder: string, path: string): string {
  const isOtherHouse = folder.split("/")[0] !== path.split("/")[0]
  return isOtherHouse ? `#${path}` : posix.relative(folder, path)
}

function catalogue(messages: string, imports: readonly string[], parts: readonly string[]): string {
  return `${imports.join("")}import { joinMessages } from "${messages}"

export default joinMessages({
  ${parts.join(",\n  ")}
})
`
}

function loaders(kind: "app" | "desktop", locales: readonly string[]): string {
  const messages = kind === "app" ? "#shared/i18n/messages.ts" : "../messages.ts"
  const entries = locales.map((locale) => {
    const key = locale.includes("-") ? `"${locale}"` : locale
    return `\n  ${key}: async () => (await import("./${locale}.ts")).default`
  })
  const end = entries.length > 0 ? "\n" : ""
  return `import type { Translations } from "${messages}"

export const ${kind}Translations: Translations = {${entries.join(",")}${end}}
`
}

/** `pages/talk/steps/en.json` is `pagesTalkSteps`. */
function variableOf(path: string): string {
  return dirname(path).replaceAll(/[/-](\w)/g, (_, letter: string) => letter.toUpperCase())
}
