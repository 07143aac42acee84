/**
 * Reads the two WebAssembly files of harfbuzzjs. Where they lie is for the host to know: at an address in a page
 * or worker, at a path in Node.
 */
export interface FontModuleFiles {
  /** "harfbuzz.wasm" measures text. */
  readonly shaper: () => Promise<ArrayBuffer | Uint8Array>
  /** "harfbuzz-subset.wasm" cuts a font down to some characters. */
  readonly subsetter: () => Promise<ArrayBuffer | Uint8Array>
}

type ModuleName = keyof FontModuleFiles

let files: FontModuleFiles | null = null
const modules = new Map<ModuleName, Promise<WebAssembly.Module>>()

/**
 * Once a thread, before the first slide is drawn. Without it text is measured from tables. Both are read at once:
 * every text needs them, and they come while the deck and its fonts are read.
 */
export function provideFontModules(from: FontModuleFiles): void {
  files = from
  modules.clear()
  void fontModule("shaper")
  void fontModule("subsetter")
}

/** Rejects when no files were provided or one can't be read; the next call tries again. */
export function fontModule(name: ModuleName): Promise<WebAssembly.Module> {
  const known = modules.get(name)
  if (known) return known
  const loading = compile(name)
  modules.set(name, loading)
  loading.catch(() => {
    if (modules.get(name) === loading) modules.delete(name)
  })
  return loading
}

async function compile(name: ModuleName): Promise<WebAssembly.Module> {
  if (!files) throw new Error("No font modules were provided.")
  return WebAssembly.compile(await files[name]())
}
