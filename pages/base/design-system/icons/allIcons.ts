import type { IconComponent } from "./IconComponent.ts"

const modules = import.meta.glob<Record<string, IconComponent>>(
  ["./*.{ts,tsx}", "!./{Icon,allIcons}.*", "!./*.{gallery,test}.tsx"],
  { eager: true }
)

/** Every icon by its name, for the gallery and the tests. Pages import the few that they show. */
export const allIcons: readonly (readonly [string, IconComponent])[] = Object.values(modules)
  .flatMap((module) => Object.entries(module))
  .filter(([name]) => name.startsWith("Icon"))
  .toSorted(([a], [b]) => a.localeCompare(b))
