import { z } from "zod"

const text = z.object({
  id: z.number(),
  text: z.string(),
  type: z.string(),
  context: z.record(z.string(), z.unknown()).nullish()
})

const node = z.object({
  /** The method that the node belongs to. */
  group: z.string(),
  attributes: z.object({
    name: z.string().optional(),
    node_type: z.string().optional(),
    value: z.unknown().optional()
  }),
  messages: z.array(text).nullish(),
  meta: z.object({ label: text.nullish() }).nullish()
})
export type FlowNode = z.infer<typeof node>

/** What the sign-in reads of a flow, whatever kind it is. */
export const identityFlow = z.object({
  id: z.string(),
  ui: z.object({ nodes: z.array(node), messages: z.array(text).nullish() }),
  state: z.unknown().optional(),
  /** Names the company whose own sign-in its people have to use. */
  organization_id: z.string().nullish(),
  /** Half of what a sign-in in the browser is exchanged for. It comes with a new flow, and never again. */
  session_token_exchange_code: z.string().nullish()
})
export type IdentityFlow = z.infer<typeof identityFlow>

/** The same form, as if nothing had been refused yet. */
export function withoutErrors(flow: IdentityFlow): IdentityFlow {
  const keep = (messages: IdentityFlow["ui"]["messages"]) =>
    messages?.filter(({ type }) => type !== "error")
  const nodes = flow.ui.nodes.map((node) => ({ ...node, messages: keep(node.messages) }))
  return { ...flow, ui: { nodes, messages: keep(flow.ui.messages) } }
}

export function getInputValue(flow: IdentityFlow, name: string): string {
  const value = findInput(flow, name)?.attributes.value
  return typeof value === "string" ? value : ""
}

export const hasInput = (flow: IdentityFlow, name: string): boolean =>
  Boolean(findInput(flow, name))

export const isSsoRequired = (flow: IdentityFlow): boolean =>
  Boolean(flow.organization_id) && !hasInput(flow, "password")

/** Proves that an update belongs to the flow; native flows may have none. */
export function csrfTokenOf(flow: IdentityFlow): { readonly csrf_token?: string } {
  return hasInput(flow, "csrf_token") ? { csrf_token: getInputValue(flow, "csrf_token") } : {}
}

const findInput = ({ ui }: IdentityFlow, name: string): FlowNode | undefined =>
  ui.nodes.find(({ attributes }) => attributes.name === name && attributes.node_type === "input")
