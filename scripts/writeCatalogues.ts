import { mkdirSync, readdirSync, readFileSync, rmSync, writeFileSync } from "node:fs"
import { join } from "node:path"
import { desktopSections } from "#shared/i18n/desktopSections.ts"

const folder = "shared/i18n/catalogues"

/**
 * Joins the texts of all subjects, `shared/SUBJECT/LOCALE.json`, into two catalogues for each
 * language: the app's, and the part that the main process and small pages need. Only a new subject,
 * a new language and a new section of the main process ask for another run.
 */
export function writeCatalogues(): void {
  rmSync(folder, { recursive: true, force: true })
  mkdirSync(folder, { recursive: true })
  for (const [name, text] of catalogueModules("shared")) writeFileSync(join(folder, name), text)
}

/** The texts of one subject in one language. */
interface TextFile {
  readonly subject: string
  readonly locale: string
  readonly sections: readonly string[]
}

/** The text of each generated module, by its name. */
export function catalogueModules(shared: string): ReadonlyMap<string, string> {
  const files = findTextFiles(shared)
  const modules = new Map<string, string>()
  const locales = [...new Set(files.map(({ locale }) => locale))]
  for (const locale of locales) {
    const own = files.filter((file) => file.locale === locale)
    modules.set(`${locale}.app.ts`, appCatalogue(own))
    modules.set(`${locale}.desktop.ts`, desktopCatalogue(own))
  }
  modules.set("translations.ts", loaders(locales.filter((locale) => locale !== "en")))
  return new Map(
    [...modules].map(([name, text]) => [name, `// Written by \`npm run generate\`.\n${text}`])
  )
}

function findTextFiles(shared: string): TextFile[] {
  const subjects = readdirSync(shared, { withFileTypes: true })
    .filter((entry) => entry.isDirectory())
    .map(({ name }) => name)
  return subjects.toSorted().flatMap((subject) =>
    readdirSync(join(shared, subject)).flatMap((name) => {
      const locale = /^([a-z]{2}(?:-[A-Z]{2})?)\.json$/.exec(name)?.[1]
      if (!locale) return []
      const texts = JSON.parse(readFileSync(join(shared, subject, name), "utf8")) as object
      return { subject, locale, sections: Object.keys(texts) }
    })
  )
}

function appCatalogue(files: readonly TextFile[]): string {
  const imports = files.map(
    ({ subject, locale }) =>
      `import ${variableOf(subject)} from "../../${subject}/${locale}.json" with { type: "json" }\n`
  )
  const parts = files.map(({ subject }) => variableOf(subject))
  return catalogue(imports, parts)
}

/** Takes sections one by one, so that a build keeps only those. */
function desktopCatalogue(files: readonly TextFile[]): string {
  const imports: string[] = []
  const parts: string[] = []
  for (const { subject, locale, sections } of files) {
    const name = variableOf(subject)
    const taken = sections.filter((section) => desktopSections.includes(section))
    if (taken.length === 0) continue
    imports.push(`import * as ${name} from "../../${subject}/${locale}.json"\n`)
    const entries = taken.map((section) => `    ${section}: ${name}.${section}`)
    parts.push(`${name}: {\n${entries.join(",\n")}\n  }`)
  }
  return catalogue(imports, parts)
}

function catalogue(imports: readonly string[], parts: readonly string[]): string {
  return `${imports.join("")}import { joinMessages } from "../messages.ts"

export default joinMessages({
  ${parts.join(",\n  ")}
})
`
}

function loaders(locales: readonly string[]): string {
  const tables = ["app", "desktop"].map((kind) => {
    const entries = locales.map((locale) => {
      const key = locale.includes("-") ? `"${locale}"` : locale
      return `\n  ${key}: async () => (await import("./${locale}.${kind}.ts")).default`
    })
    const end = entries.length > 0 ? "\n" : ""
    return `\nexport const ${kind}Translations: Translations = {${entries.join(",")}${end}}\n`
  })
  return `import type { Translations } from "../messages.ts"\n${tables.join("")}`
}

function variableOf(subject: string): string {
  return subject.replaceAll(/-(\w)/g, (_, letter: string) => letter.toUpperCase())
}
