import { globSync, mkdirSync, rmSync, writeFileSync } from "node:fs"
import { dirname, posix, sep } from "node:path"

const folders = { app: "pages/catalogues", desktop: "shared/i18n/catalogues" }
const messages = { app: "#shared/i18n/messages.ts", desktop: "../messages.ts" }

/**
 * Joins all texts, which stand as `LOCALE.json` beside what says them, into two catalogues for each
 * language: the app's, and what stands in `shared/`, which the main process and small pages say, too. Only a
 * new file and a new language ask for another run.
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
}

/** The text of each generated module, by its path. */
export function catalogueModules(): ReadonlyMap<string, string> {
  const files = findTextFiles()
  const modules = new Map<string, string>()
  const locales = [...new Set(files.map(({ locale }) => locale))]
  for (const locale of locales) {
    const own = files.filter((file) => file.locale === locale && !comesWithItsModule(file))
    const shared = own.filter(({ path }) => path.startsWith("shared/"))
    modules.set(
      `${folders.app}/${locale}.ts`,
      locale === "en" ? catalogue("app", own) : translation(locale)
    )
    modules.set(`${folders.desktop}/${locale}.ts`, catalogue("desktop", shared))
  }
  modules.set(`${folders.app}/modules.ts`, catalogue("app", files.filter(comesWithItsModule)))
  const translated = locales.filter((locale) => locale !== "en")
  modules.set(`${folders.app}/translations.ts`, loaders("app", translated))
  modules.set(`${folders.desktop}/translations.ts`, loaders("desktop", translated))
  return new Map(
    [...modules].map(([path, text]) => [path, `// Written by \`npm run generate\`.\n${text}`])
  )
}

/**
 * What a late part says in English, such as a module of panels, comes with that, and not with the app. Those texts
 * have a catalogue of their own, for whoever checks all of them.
 */
const comesWithItsModule = ({ path, locale }: TextFile): boolean =>
  locale === "en" && path.includes("/module-texts/")

function findTextFiles(): TextFile[] {
  const paths = globSync("{pages,shared}/**/*.json").map((path) => path.split(sep).join("/"))
  return paths.toSorted().flatMap((path) => {
    const locale = /\/([a-z]{2}(?:-[A-Z]{2})?)\.json$/.exec(path)?.[1]
    return locale ? { path, locale } : []
  })
}

/** How a module of one folder names a file. */
function specifier(folder: string, path: string): string {
  const isOtherHouse = folder.split("/")[0] !== path.split("/")[0]
  return isOtherHouse ? `#${path}` : posix.relative(folder, path)
}

function catalogue(kind: keyof typeof folders, files: readonly TextFile[]): string {
  const imports = files.map(
    ({ path }) =>
      `import ${variableOf(path)} from "${specifier(folders[kind], path)}" with { type: "json" }\n`
  )
  const parts = files.map(({ path }) => variableOf(path))
  return `${imports.join("")}import { joinMessages } from "${messages[kind]}"

export default joinMessages({
  ${parts.join(",\n  ")}
})
`
}

/** Nobody asks the compiler for its keys, so it need not name its files. */
const translation = (locale: string): string =>
  `import { joinMessages, type Messages } from "${messages.app}"

export default joinMessages(
  import.meta.glob<Messages>(["../**/${locale}.json", "../../shared/**/${locale}.json"], {
    eager: true,
    import: "default"
  })
)
`

function loaders(kind: keyof typeof folders, locales: readonly string[]): string {
  const entries = locales.map((locale) => {
    const key = locale.includes("-") ? `"${locale}"` : locale
    return `\n  ${key}: async () => (await import("./${locale}.ts")).default`
  })
  const end = entries.length > 0 ? "\n" : ""
  return `import type { Translations } from "${messages[kind]}"

export const ${kind}Translations: Translations = {${entries.join(",")}${end}}
`
}

/** `pages/talk/steps/en.json` is `pagesTalkSteps`. */
function variableOf(path: string): string {
  return dirname(path).replaceAll(/[/-](\w)/g, (_, letter: string) => letter.toUpperCase())
}
