import type { Plugin } from "vite"

/**
 * What a page loads late names all files that come with it, so that they come at once. Files that came
 * with the app's own page are there already: naming them again makes that page 5 KB larger.
 */
export function preloadOnce(): Plugin {
  const startFiles = new Set<string>()
  return {
    name: "preload-once",
    apply: "build",
    config: () => ({
      build: {
        modulePreload: {
          resolveDependencies: (_file, files, { hostType }) =>
            hostType === "html" ? files : files.filter((file) => !startFiles.has(file))
        }
      }
    }),
    generateBundle: {
      order: "pre",
      handler(_options, bundle) {
        const follow = (file: string): void => {
          const chunk = bundle[file]
          if (chunk?.type !== "chunk" || startFiles.has(file)) return
          startFiles.add(file)
          chunk.imports.forEach(follow)
        }
        for (const chunk of Object.values(bundle)) {
          if (chunk.type === "chunk" && chunk.isEntry && chunk.name === "main")
            follow(chunk.fileName)
        }
      }
    }
  }
}
