/*
 * Writes a cheese label as a document, and rewrites it in the answers that follow. The number of
 * earlier answers alone decides which version comes, not what the person asks for, so every later
 * one brings the same second text.
 */
import type { Scene } from "./Scene.ts"

/** A document beside the chat, which the next question changes. */
export const labelText: Scene = {
  name: "label text",
  asksFor: /label/i,
  goesOnWith: /./,
  title: "Label for Low Tide",
  answer(answer, { earlier }) {
    if (earlier === 0) {
      answer
        .think("A label has little room: name, what it is, how to keep it, and what the law wants.")
        .say("Here's a first version. The parts in bold are those that the law asks for.\n\n")
        .write({
          ...label,
          content: text("A small cheese with a salty rind, washed by hand every other day.")
        })
        .say("\n\nIt fits on 70 by 90 mm. Should it say how it smells?")
    } else {
      answer
        .write({
          ...label,
          content: text(
            "Smells of the harbour, tastes of the meadow. Washed by hand every other day."
          )
        })
        .say("\n\nChanged :on-it: I've only touched the sentence under the name.")
    }
  }
}

/**
 * Shared by both versions, so that the second is written under the same id as the first.
 */
const label = { id: "label", type: "text/markdown", title: "Label for Low Tide" }

/**
 * Only the sentence under the name varies. The closing words of the second answer rely on that.
 */
const text = (sentence: string): string => `# Low Tide

${sentence}

**Soft cheese from raw milk**, 50 % fat in dry matter

- **Ingredients:** raw **milk**, salt, rennet, cultures
- **Keep** between 2 and 6 °C
- **Eat** within three days of opening

Take it out an hour before you eat it. The rind is good too.

---

Tidewater Dairy, Quay Road 4 · **200 g** · **Best before:** see the lid
`
