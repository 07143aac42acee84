import {
  type MarkdownTransform,
  type MarkdownTransformPlan,
  type ParserState,
  type Root,
  appendSource,
  compactFinalizedState,
  createInitialParserState,
  createMarkdownTransformPlan,
  parseSource
} from "#engines/markdown/index.ts"

/**
 * The tree of one text that may still grow. It goes on from the text that it has read and begins again
 * when that has changed, so the same text always gives the same tree: it can be asked during a render.
 */
export class GrowingTree {
  #text = ""
  #state: ParserState = createInitialParserState()
  #transforms: readonly MarkdownTransform[] | undefined
  #plan: MarkdownTransformPlan | null = null
  #root: Root | null = null

  read(text: string, isDone: boolean, transforms: readonly MarkdownTransform[] | undefined): Root {
    const isSame = text === this.#text && isDone === this.#state.finalized
    if (this.#root && isSame && transforms === this.#transforms) return this.#root
    const canGoOn = transforms === this.#transforms && !this.#state.finalized
    if (!canGoOn || !text.startsWith(this.#text)) this.#restart(transforms)
    appendSource(this.#state, text.slice(this.#text.length), text)
    this.#text = text
    this.#state.finalized = isDone
    this.#root = parseSource(this.#state, this.#plan).ast
    if (isDone) compactFinalizedState(this.#state)
    return this.#root
  }

  #restart(transforms: readonly MarkdownTransform[] | undefined): void {
    this.#text = ""
    this.#state = createInitialParserState()
    this.#transforms = transforms
    this.#plan = createMarkdownTransformPlan(transforms, true)
  }
}
