/** Where the build has put what projects may import, by the name that they import it by. */
declare const CANVAS_LIBRARIES: Readonly<Record<string, string>>

/** A file with all it imports as the text of one classic script. */
declare module "*.ts?script" {
  const text: string
  export default text
}

/** Only the parser knows which strings of a script are imports. */
declare module "sucrase/dist/esm/parser/index.js" {
  export { parse } from "sucrase/dist/types/parser/index"
}

declare module "sucrase/dist/esm/parser/tokenizer/types.js" {
  export { TokenType } from "sucrase/dist/types/parser/tokenizer/types"
}

declare module "sucrase/dist/esm/parser/tokenizer/keywords.js" {
  export { ContextualKeyword } from "sucrase/dist/types/parser/tokenizer/keywords"
}
