/*
 * Mounts a component whose state starts from a chat's name, edits it, switches the chat and edits
 * again, while a list records what each drawing got. The order of the clicks matters, because the
 * switch has to meet a text that was already changed.
 */
import { useState } from "react"
import { expect, it } from "vitest"
import { page, userEvent } from "vitest/browser"
import { mount } from "../gallery/mount.tsx"
import { useSivoResetState } from "./useSivoResetState.ts"

const drawn: string[] = []

function Draft({ chat }: { readonly chat: string }) {
  const [text, setText] = useSivoResetState(`To ${chat}`, [chat])
  drawn.push(`${chat}: ${text}`)
  return <button onClick={() => setText((before) => `${before}!`)}>{text}</button>
}

function Chats() {
  const [chat, setChat] = useState("Ann")
  return (
    <>
      <Draft chat={chat} />
      <button onClick={() => setChat("Bo")}>Next</button>
    </>
  )
}

it("is the new initial value in the same drawing in which its dependencies change", async () => {
  await mount(<Chats />)
  await userEvent.click(page.getByText("To Ann"))
  await userEvent.click(page.getByText("Next"))
  await userEvent.click(page.getByText("To Bo"))
  // The set drops repeated drawings but keeps the order of first appearance. One drawing with the
  // old text after the switch would add "Bo: To Ann!" and fail.
  expect([...new Set(drawn)]).toEqual(["Ann: To Ann", "Ann: To Ann!", "Bo: To Bo", "Bo: To Bo!"])
})
