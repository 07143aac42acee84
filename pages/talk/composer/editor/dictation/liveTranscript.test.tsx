/*
 * Runs LiveTranscript against a mounted editor and compares the plain text that is left. The first
 * group sends a growing transcript in three writes and lets the user act after the first one. The
 * other two tests cover undo and the letters of an input method.
 */
import { expect, it } from "vitest"
import { mountEditor, textContent } from "../examples/mountEditor.tsx"
import { LiveTranscript } from "./LiveTranscript.ts"

type Editor = Awaited<ReturnType<typeof mountEditor>>

it.each<{
  readonly when: string
  readonly act: (editor: Editor) => Promise<unknown>
  readonly text: string
}>([
  { when: "waits", act: async () => {}, text: "Dear Ada, come to the market." },
  {
    when: "types before the words",
    act: ({ editor, type }) => {
      editor.focus("start")
      return type("To: ")
    },
    text: "To: Dear Ada, come to the market."
  },
  {
    when: "types behind them",
    // Typed right behind "to", the name stays outside the dictated range; the next write puts a
    // space before it.
    act: ({ type }) => type("Nora"),
    text: "Dear Ada, come to the market. Nora"
  },
  {
    when: "changes one of them",
    // Four steps left from the end of "come to" is behind "com", so "on" makes "comone to". From
    // then on these words are left alone, and the next write adds "the mar" behind them.
    act: ({ press, type }) => press("{ArrowLeft>4/}").then(() => type("on")),
    text: "Dear Ada, comone to the market."
  },
  {
    when: "deletes them",
    act: ({ press }) => press("{Backspace>7/}"),
    text: "Dear Ada, the market."
  },
  {
    when: "begins a new line",
    act: ({ press }) => press("{Shift>}{Enter}{/Shift}"),
    text: "Dear Ada, come to the market.\n"
  }
])("writes on where the voice began while somebody $when", async ({ act, text }) => {
  const opened = await mountEditor({ initialContent: textContent("Dear Ada, ") })
  const { editor } = opened
  const words = new LiveTranscript(editor)
  words.write("come to")
  await act(opened)
  words.write("come to the mar")
  words.write("come to the market.")
  words.end()
  expect(editor.getPlainText()).toBe(text)
})

it("leaves a cursor among the words alone, and is taken back in one step", async () => {
  const { editor, press, type } = await mountEditor({ initialContent: textContent("Dear Ada, ") })
  const words = new LiveTranscript(editor)
  words.write("come to the mar")
  // The cursor now stands before "mar". The next write inserts "ket" behind it, so it does not
  // move.
  await press("{ArrowLeft>3/}")
  words.write("Come to the market")
  words.end()
  await type("big ")
  expect(editor.getPlainText()).toBe("Dear Ada, Come to the big market")
  // Two undos: the first takes back "big ", the second everything that was dictated.
  await press("{Control>}zz{/Control}")
  expect(editor.getPlainText()).toBe("Dear Ada, ")
})

it("waits for letters that an input method still composes", async () => {
  const { editor, compose, commit } = await mountEditor()
  const words = new LiveTranscript(editor)
  await compose("にほ")
  words.write("hello")
  // The words still wait here, and the plugin stays until a timer has written them, hence the
  // polling below.
  words.end()
  expect(editor.getPlainText()).toBe("にほ")
  await commit("日本")
  await expect.poll(() => editor.getPlainText()).toBe("日本hello")
})
