declare module "markdown-it-ins" {
  import type { MarkdownIt } from "markdown-it"

  /** Reads text between double plus signs as inserted text. */
  export default function insertPlugin(tokenizer: MarkdownIt): void
}
