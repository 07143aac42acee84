/*
 * Turns a request into blocks, counts their tokens in the background and draws each block as a row
 * that opens. The rows appear at once, without weights; when all counts are there, they get a
 * coloured edge, a number and a share of their message. Blocks and counts are matched by index, so
 * counts are only used with the very list they were made from.
 */
import { useEffect, useMemo, useState } from "react"
import { cn, SivoCodeSnippet } from "../../../base/design-system/index.ts"
import { useFormatter } from "../../../base/i18n/index.ts"
import { WendleMarkdown } from "../../../parts/markdown/index.ts"
import { chooseRail } from "./chooseRail.ts"
import { countTokens } from "./countTokens.ts"
import { toTraceBlocks, type TraceBlock } from "./toTraceBlocks.ts"

export interface RequestTraceProps {
  /**
   * Its identity matters: a new object with equal content makes new blocks and starts the counting
   * over.
   */
  readonly request: Readonly<Record<string, unknown>>
}

/** What the model was sent, part by part, each with its weight. Like the request, it is in English. */
export function RequestTrace({ request }: RequestTraceProps) {
  const blocks = useMemo(() => toTraceBlocks(request), [request])
  const counts = useTokenCounts(blocks)
  // Two blocks of 30 and 10 tokens give their message 40, from which the rows get 75% and 25%.
  // Until the counts are there, each sum is 0.
  const tokensByMessage = useMemo(() => {
    const sums = new Map<number, number>()
    for (const [index, { message }] of blocks.entries()) {
      // Compares with `undefined`, as the first message has the index 0. Tools and configuration
      // have none; they look up -1 below, find nothing and get 0.
      if (message !== undefined)
        sums.set(message, (sums.get(message) ?? 0) + (counts?.[index] ?? 0))
    }
    return sums
  }, [blocks, counts])
  return (
    <ol className="flex flex-col gap-1.5">
      {blocks.map((block, index) => (
        // oxlint-disable-next-line react/no-array-index-key -- parts have no other name, and never move
        <li key={index}>
          <Block
            block={block}
            tokens={counts?.[index]}
            counts={counts ?? []}
            messageTokens={tokensByMessage.get(block.message ?? -1) ?? 0}
          />
        </li>
      ))}
    </ol>
  )
}

/** Null until all are known: only together they tell which part is heavy. */
function useTokenCounts(blocks: readonly TraceBlock[]): readonly number[] | null {
  // Holds the counts together with their blocks, to tell whether they still fit.
  const [counted, setCounted] = useState<{
    readonly blocks: readonly TraceBlock[]
    readonly counts: readonly number[]
  } | null>(null)
  useEffect(() => {
    const counting = new AbortController()
    const count = async (): Promise<void> => {
      const texts = blocks.map(({ text }) => text)
      const counts = await countTokens(texts, counting.signal)
      // An aborted count still resolves, but with sums that may be too low, so it must not be
      // stored.
      if (!counting.signal.aborted) setCounted({ blocks, counts })
    }
    void count()
    // Runs when the blocks change or the trace goes away, and ends the counting at its next step.
    return () => counting.abort()
  }, [blocks])
  // After a change of request the old counts stay in the state until new ones replace them; this
  // comparison hides them meanwhile.
  return counted?.blocks === blocks ? counted.counts : null
}

/** An emoji takes two places in a text. */
const countCharacters = (text: string): number =>
  text.length - (text.match(/[\u{10000}-\u{10FFFF}]/gu)?.length ?? 0)

interface BlockProps {
  readonly block: TraceBlock
  readonly tokens: number | undefined
  readonly counts: readonly number[]
  /** Of the whole message; 0 for what belongs to none. */
  readonly messageTokens: number
}

function Block({
  block: { title, kind, text, isMarkdown },
  tokens,
  counts,
  messageTokens
}: BlockProps) {
  // The body is only rendered while the row is open, which spares a long request the Markdown and
  // code of its closed parts.
  const [isOpen, setOpen] = useState(false)
  const { number } = useFormatter()
  // For 25 tokens in a message of 40 the share is 62.5, shown as 63%. A sum of 0 leaves the share
  // out, and so avoids a division by zero.
  const describeWeight = (tokens: number): string =>
    [
      `tokens: ${number(tokens)}`,
      ...(messageTokens > 0 ? [`${Math.round((100 * tokens) / messageTokens)}% of message`] : []),
      `chars: ${number(countCharacters(text))}`,
      "gpt-tokenizer o200k_base"
    ].join(" · ")
  return (
    <details
      onToggle={({ currentTarget }) => setOpen(currentTarget.open)}
      className={cn(
        "rounded-card-md border border-s-4 border-default",
        tokens !== undefined && chooseRail(tokens, counts)
      )}
    >
      <summary className="flex cursor-pointer items-baseline gap-2 px-3 py-1.5">
        <bdi className="min-w-0 flex-1 truncate font-medium">{title}</bdi>
        <span className="text-ui-xs text-muted">{kind}</span>
        {tokens !== undefined && (
          <span className="text-ui-xs text-muted tabular-nums" title={describeWeight(tokens)}>
            {number(tokens, { notation: "compact" })}
          </span>
        )}
      </summary>
      {isOpen && (
        <div className="border-t border-default p-3">
          {isMarkdown ? (
            <WendleMarkdown>{text}</WendleMarkdown>
          ) : (
            <SivoCodeSnippet code={text} language="json" size="sm" wrapLines hideHeader />
          )}
        </div>
      )}
    </details>
  )
}
