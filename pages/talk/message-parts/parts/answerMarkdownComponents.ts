import type { MarkdownComponents } from "../../../parts/markdown/index.ts"
import { Citation } from "../citations/Citation.tsx"
import { CustomElementBlock } from "../custom-elements/CustomElementBlock.tsx"
import { AnswerCodeBlock } from "./AnswerCodeBlock.tsx"
import { AnswerLink } from "./AnswerLink.tsx"
import { AnswerPicture } from "./AnswerPicture.tsx"

/** Who draws what only answers have in their text. */
export const answerMarkdownComponents: MarkdownComponents = {
  "custom-element": CustomElementBlock,
  a: AnswerLink,
  img: AnswerPicture,
  pre: AnswerCodeBlock,
  ragReference: Citation
}
