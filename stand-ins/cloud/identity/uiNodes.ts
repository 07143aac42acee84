import type { UiContainer, UiNode, UiNodeGroupEnum, UiText } from "@ory/client-fetch"

type InputType = "text" | "email" | "password" | "hidden" | "submit"

interface Input {
  readonly type?: InputType
  readonly group?: UiNodeGroupEnum
  readonly value?: unknown
  readonly label?: UiText
}

/** A field or a button of a flow's form. */
export const input = (
  name: string,
  { type = "text", group = "default", value, label }: Input = {}
): UiNode => ({
  type: "input",
  group,
  attributes: { node_type: "input", name, type, value, disabled: false, required: false },
  messages: [],
  meta: label ? { label } : {}
})

/** What the service says, under the number that its clients know the text by. */
export const say = (id: number, text: string, type: UiText["type"] = "info"): UiText => ({
  id,
  text,
  type
})

/** Empty in native flows: there is no browser whose requests somebody could forge. */
const csrfToken = input("csrf_token", { type: "hidden", value: "" })

export const form = (
  action: string,
  nodes: readonly UiNode[],
  messages: readonly UiText[] = []
): UiContainer => ({
  action,
  method: "POST",
  nodes: [csrfToken, ...nodes],
  messages: [...messages]
})

/** Says what is wrong with one field, below it. */
export const complain = (ui: UiContainer, name: string, message: UiText): UiContainer => ({
  ...ui,
  nodes: ui.nodes.map((node) =>
    "name" in node.attributes && node.attributes.name === name
      ? { ...node, messages: [message] }
      : node
  )
})

const companies = [
  ["google", "Google"],
  ["microsoft", "Microsoft"]
] as const

export const providerButtons: readonly UiNode[] = companies.map(([value, provider]) =>
  input("provider", {
    type: "submit",
    group: "oidc",
    value,
    label: { ...say(1010002, `Sign in with ${provider}`), context: { provider } }
  })
)
