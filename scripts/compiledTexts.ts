import compile from "icu-minify/compile"
import type { Plugin } from "vitest/config"

const texts = /^(?!.*\/node_modules\/).*\/(?:pages|shared)\/.*\/[a-z]{2}(?:-\w+)?\.json$/

type Messages = string | { readonly [key: string]: Messages }

/**
 * Reads the ICU syntax of all texts when the app is built. Its pages then come without a parser, which would
 * be a twentieth of what they need at first.
 */
export function compiledTexts(): Plugin {
  return {
    name: "compiled-texts",
    enforce: "pre",
    apply: "build",
    config: () => ({
      resolve: {
        alias: [
          { find: /^use-intl\/format-message$/, replacement: "use-intl/format-message/format-only" }
        ]
      }
    }),
    transform(code, id) {
      if (!texts.test(id)) return null
      return { code: JSON.stringify(compileAll(JSON.parse(code) as Messages)), map: null }
    }
  }
}

function compileAll(messages: Messages): unknown {
  if (typeof messages === "string") return compile(messages)
  return Object.fromEntries(
    Object.entries(messages).map(([key, value]) => [key, compileAll(value)])
  )
}
