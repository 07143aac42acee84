/*
 * Shows the page for a new project empty, written, with an open mention, while starting and after
 * a failure. The page itself is the real one: useSentence types into its editor and presses its
 * button, and the answers decide what comes of it. "Failed" gives no answer for "projects.create",
 * while "Starting" gives one that stays pending.
 */
import { useEffect } from "react"
import type { GallerySection } from "../../base/design-system/gallery/GallerySection.ts"
import type { BotAnswers } from "../../bots/procedures/examples/ExampleBots.tsx"
import { aProject } from "../../bots/projects/examples/exampleProjects.ts"
import { ExampleProjects } from "../../bots/projects/examples/ExampleProjects.tsx"
import { NewProjectPage } from "./NewProjectPage.tsx"

const people = [
  { uuid: "idris", name: "Idris Okafor" },
  { uuid: "jona", name: "Jóna Berg" }
]
const ignore = () => {}
const never = () => new Promise<never>(() => {})

const useSentence = (sentence: string, thenPress: RegExp | null): void =>
  useEffect(() => {
    // Ticks pass without a step until the editor is there. The first step types, and the next one,
    // 100 ms later, presses the button and ends the timer, so the page has had time to take in the
    // sentence.
    let step = 0
    const timer = setInterval(() => {
      const editor = document.querySelector<HTMLElement>("[role=textbox]")
      const button = [...document.querySelectorAll("button")].find((one) =>
        thenPress?.test(one.textContent)
      )
      if (!editor) return
      if (step === 0) {
        editor.focus()
        // Selecting everything first lets the sentence replace what the editor already holds,
        // instead of being added to it.
        document.getSelection()?.selectAllChildren(editor)
        document.execCommand("insertText", false, sentence)
      } else {
        button?.click()
        clearInterval(timer)
      }
      step += 1
    }, 100)
    return () => clearInterval(timer)
  }, [sentence, thenPress])

const example = (sentence: string, thenPress: RegExp | null = null, answers: BotAnswers = {}) => ({
  Example: function Example() {
    useSentence(sentence, thenPress)
    return (
      <ExampleProjects
        people={people}
        answers={{ "projects.list": () => ({ projects: [aProject()] }), ...answers }}
      >
        <NewProjectPage onCancel={ignore} onCreated={ignore} />
      </ExampleProjects>
    )
  },
  frameHeight: 460
})

export default {
  title: "A new project",
  examples: {
    Empty: example(""),
    Written: example("Plan the harbour festival in Norway by 14 August"),
    Mention: example("Plan the harbour festival with @id"),
    Starting: example("Paint the boats", /Start/, { "projects.create": never }),
    Failed: example("Paint the boats from github.com/harbour/boats", /Start/)
  }
} satisfies GallerySection
