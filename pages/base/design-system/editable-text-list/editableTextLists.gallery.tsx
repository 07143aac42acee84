/*
 * Three examples of the editable list, each keeping its texts in its own state. Words and Empty
 * hand over their state setter as the save, which gives no promise and so commits at once; Words
 * also turns duplicates away. Slow gives a promise, which keeps the list busy until it settles.
 */
import { useState } from "react"
import type { GallerySection } from "../gallery/GallerySection.ts"
import { SivoEditableTextList } from "./SivoEditableTextList.tsx"

function Words() {
  const [words, setWords] = useState<readonly string[]>([
    "Fjellost",
    "Solheim Dairy",
    "كفالة",
    "Donaudampfschifffahrtselektrizitätenhauptbetriebswerkbauunterbeamtengesellschaft"
  ])
  return (
    <div className="w-70">
      <SivoEditableTextList
        aria-label="Words"
        items={words}
        onChange={setWords}
        accepts={(text, others) => !others.includes(text)}
        refusal="This word is there already."
        addLabel="Add a word"
      />
    </div>
  )
}

function Empty() {
  const [words, setWords] = useState<readonly string[]>([])
  return (
    <SivoEditableTextList
      aria-label="No words yet"
      items={words}
      onChange={setWords}
      addLabel="Add the first word"
    />
  )
}

/** Saves for two seconds. */
function Slow() {
  const [words, setWords] = useState<readonly string[]>(["Rotor", "Blade"])
  // Until the wait is over `words` is still the old list. The list refuses a second save
  // meanwhile, so `next` cannot overwrite a newer one.
  const save = async (next: readonly string[]) => {
    await new Promise((resolve) => setTimeout(resolve, 2000))
    setWords(next)
  }
  return (
    <SivoEditableTextList
      aria-label="Slowly saved words"
      items={words}
      onChange={save}
      addLabel="Add a part"
    />
  )
}

export default {
  title: "Editable text lists",
  examples: { Words, Empty, Slow }
} satisfies GallerySection
