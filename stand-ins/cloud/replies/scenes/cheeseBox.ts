/*
 * Lets the user put a box together in an interface and then describes the box in words. The first
 * answer is `question`, whose fields come back as `entered` with a later message and are read by
 * `describeBox`. The names and starting values in both must match, since `describeBox` falls back
 * to its own defaults for what is missing.
 */
import type { OpenUiValues } from "#shared/records/generated-ui/OpenUiState.ts"
import type { Scene } from "./Scene.ts"

/** A small interface to choose with. The next message tells what was chosen. */
export const cheeseBox: Scene = {
  name: "cheese box",
  asksFor: /cheese box/i,
  goesOnWith: /\b(pack|reserve|take|order)\b/i,
  title: "A cheese box for guests",
  suggestion: {
    title: "Put a cheese box together",
    content: "Help me to put a cheese box together for my guests."
  },
  answer(answer, { entered = {} }) {
    // One entered field is enough for the description; with none, the interface is shown.
    if (Object.keys(entered).length > 0) answer.say(describeBox(entered))
    else answer.say(question)
  }
}

function describeBox({ cheeses, $guests, cut, bread }: OpenUiValues): string {
  // An empty choice also becomes Fjellost, so the division below never has a length of 0.
  const chosen = Array.isArray(cheeses) && cheeses.length > 0 ? cheeses : ["Fjellost"]
  const guests = typeof $guests === "number" ? $guests : 6
  // 90 g for each guest, shared among the cheeses and rounded to 10 g: 6 guests and 4 cheeses give
  // 135, which becomes 140. The interface shows the same 90 in its cards.
  const grams = Math.round((guests * 90) / chosen.length / 10) * 10
  const shape = typeof cut === "string" ? cut : "wedges"
  // Testing the type rather than the truth of it keeps a chosen 0.
  const loaves = typeof bread === "number" ? bread : 2
  const lines = chosen.map((cheese) => `- ${cheese}: ${grams} g, in ${shape}`)
  return `For ${guests} guests I'd pack:

${lines.join("\n")}
- Flatbread: ${loaves} loaves

Shall I reserve it for Saturday?`
}

const question = `Choose what you like, then tell me to pack it.

\`\`\`openui
$guests = 6
root = Card([choice, amounts, prices, note], "Your box")
choice = Row([cheeses, details], "xl", "start", "start", true)
cheeses = Checklist("cheeses", ["Fjellost, 12 months", "Brunost", "Gamalost", "Fresh goat's cheese"], null, "Cheeses")
details = Column([guests, cut, bread], "md")
guests = Slider("guests", "Guests", 2, 20, 1, $guests)
cut = Select("cut", "Cut", ["wedges", "cubes", "slices"], "wedges")
bread = NumberInput("bread", "Loaves of flatbread", 2, 0, 12, 1)
amounts = Row([total, each], "md", "start", "start", true)
total = StatisticCard("Cheese in all", "" + $guests * 90 + " g")
each = StatisticCard("For each guest", "90 g")
prices = Chart("bar", [{cheese: "Fjellost", price: 4.2}, {cheese: "Brunost", price: 2.9}, {cheese: "Gamalost", price: 5.1}, {cheese: "Goat's", price: 3.6}], "cheese", ["price"], "Price of 100 g", "€")
note = Alert("Gamalost smells through the box. Pack it by itself.", "A strong one", "warning")
\`\`\`

I see your choice as soon as you write to me again.`
