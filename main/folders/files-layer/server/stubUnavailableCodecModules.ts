import { registerHooks } from "node:module"

/** Codecs of the shell's archives that need a compiled part, which we don't bring, and what is called of them. */
const UNAVAILABLE_CODECS: Readonly<Record<string, readonly string[]>> = {
  "@mongodb-js/zstd": ["compress", "decompress"],
  "node-liblzma": ["xzSync", "unxzSync"]
}

/** Who packs with such a codec reads why it can't be done; the shell itself goes on. */
export function stubUnavailableCodecModules(): void {
  registerHooks({
    resolve: (specifier, context, nextResolve) =>
      Object.hasOwn(UNAVAILABLE_CODECS, specifier)
        ? { url: codecStubUrl(specifier), format: "module", shortCircuit: true }
        : nextResolve(specifier, context)
  })
}

function codecStubUrl(codec: string): string {
  const message = JSON.stringify("this compression isn't available here: use gzip or bzip2")
  const functions = UNAVAILABLE_CODECS[codec]!.map(
    (name) => `export function ${name}() { throw new Error(${message}) }`
  )
  return `data:text/javascript,${encodeURIComponent(functions.join("\n"))}`
}
