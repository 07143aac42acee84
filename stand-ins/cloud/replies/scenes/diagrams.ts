import { diagramSources } from "./diagramSources.ts"
import type { Scene } from "./Scene.ts"

/** A diagram of the kind that the question names. Without one it is a flowchart. */
export const diagrams: Scene = {
  name: "diagrams",
  asksFor: /diagram|flow ?chart|gantt|mind ?map|swim ?lane|kanban|treemap|sankey/i,
  goesOnWith: /another|as a|instead|now/i,
  title: "How the dairy works, drawn",
  answer(answer, { text }) {
    const kinds = Object.entries(diagramSources)
    const [, source] =
      kinds.find(([words]) => new RegExp(`\\b(?:${words})`, "i").test(text)) ?? kinds.at(-1)!
    answer.say(`Here it is:\n\n\`\`\`mermaid\n${source}\n\`\`\`\n\nTell me what to change.`)
  }
}
