/*
 * Tells source text from other files by name, extension and media type, without reading any
 * content. One hit is enough, so a general media type does not cancel a known extension. The parts
 * must be in lower case like the lists, as `resolveFileTypeParts` gives them.
 */
import type { FileTypeParts } from "./fileTypeParts.ts"

/**
 * Without the trim, the line breaks at both ends of a list would put an empty word into the set.
 */
const words = (text: string): ReadonlySet<string> => new Set(text.trim().split(/\s+/))

/** In lower case, without the dot. */
export const sourceTextExtensions = words(`
  adoc astro bash bat bib c cc cfg clj cljs cmake cmd conf cpp cs css csv cts cxx dart diff
  dockerfile editorconfig elm env erb erl ex exs fish fs fsx gitattributes gitignore go gql gradle
  graphql groovy h hbs hcl hpp hrl hs htm html ini ipynb java jl js json json5 jsonc jsonl jsx kt
  kts less lisp log lua m make markdown md mdx mjs ml mli mm mts nim nix npmrc patch php pl plist
  pm prisma properties proto ps1 py pyi r rb rs rst sass scala scm scss sh sol sql srt styl svelte
  swift tcl tex text tf toml ts tsv tsx txt vb vim vtt vue xml xsd xsl yaml yml zig zsh
`)

/** Names without an extension, in lower case. */
export const sourceTextFilenames = words(`
  authors brewfile build changelog codeowners containerfile contributing copying dockerfile gemfile
  jenkinsfile justfile license makefile notice procfile rakefile readme vagrantfile workspace
`)

/**
 * Types that neither begin with `text/` nor need to end in a known extension.
 * `application/ld+json` is not listed, since its token `json` already matches an extension.
 */
const sourceTextMimeTypes = words(`
  application/ecmascript application/graphql application/javascript application/json
  application/sql application/toml application/typescript application/x-httpd-php
  application/x-javascript application/x-ndjson application/x-perl application/x-python-code
  application/x-ruby application/x-shellscript application/x-tex application/x-typescript
  application/xml application/yaml
`)

/** Whether a file is text that people read and write as it is. */
export function matchesSourceTextFile({
  extension,
  filename,
  mimeToken,
  mimeType
}: Partial<FileTypeParts>): boolean {
  // `application/x-yaml` passes by its token `yaml`, and `text/x-unheard-of` by its beginning. A
  // missing part matches nothing, and the comparison with `true` turns a missing media type into
  // `false`.
  return (
    has(sourceTextExtensions, extension) ||
    has(sourceTextFilenames, filename) ||
    has(sourceTextMimeTypes, mimeType) ||
    has(sourceTextExtensions, mimeToken) ||
    mimeType?.startsWith("text/") === true
  )
}

const has = (list: ReadonlySet<string>, part: string | undefined): boolean =>
  part !== undefined && list.has(part)
