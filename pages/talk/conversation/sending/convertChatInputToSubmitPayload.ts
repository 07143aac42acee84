/*
 * Turns the composer's state into a submit payload: the message's content, the agent's ids, and
 * the features, connectors and libraries for the answer. Features start from the tools that are on
 * and are then fitted to the answer mode, differently for chat and for other products. Connectors
 * and libraries share one helper, which joins the explicit choice with the chips in the message.
 */
import { PRODUCT_TYPES, type ProductType } from "#shared/records/chat/index.ts"
import {
  CHIP_KINDS,
  editorContentToContentChunkExtended,
  agenticFastFeature,
  agenticHarnessFeature,
  applyAnswerModeToChatFeatures,
  deepResearchFeature,
  isReasoningFeature,
  normalizeWorkModeFeatures,
  type EditorContent,
  type AnswerMode,
  type ChatInputData
} from "../../composer/index.ts"
import type { SubmitPayload } from "./SubmitPayload.ts"

export interface ProductContext {
  readonly productType: ProductType
}

/** Makes a message and its settings of what stands in the composer. */
export function convertChatInputToSubmitPayload(
  data: ChatInputData,
  { productType }: ProductContext
): SubmitPayload {
  const { agent, files, message, modelConfig, quote, reviewComments, transcriptionsMetadata } = data
  return {
    value: {
      files,
      inputValue: editorContentToContentChunkExtended(message),
      ...(quote != null && { quotedContent: quote }),
      reviewComments: [...reviewComments],
      transcriptionsMetadata
    },
    ...toAgentIds(agent),
    features: getFeaturesFromChatInputData(data, { productType }),
    integrations: getAllConnectors(data),
    libraries: getAllLibraries(data),
    modelConfig
  }
}

/**
 * At most one of the two ids is set, and the other is an explicit null.
 */
function toAgentIds(
  agent: ChatInputData["agent"]
): Pick<SubmitPayload, "agentId" | "agentsApiAgentId"> {
  if (!agent) return { agentId: null, agentsApiAgentId: null }
  const { is, id } = agent
  switch (is) {
    case "wendle-agent":
      return { agentId: id, agentsApiAgentId: null }
    case "kelmor-agent":
      return { agentId: null, agentsApiAgentId: id }
    default:
      // A new kind of agent without a case fails to compile here, and the throw catches one that
      // turns up at run time.
      throw new Error(`Unknown kind of agent: ${is satisfies never as string}`)
  }
}

/** The tools that are switched on, and what the answer mode adds. */
export function getFeaturesFromChatInputData(
  { mode, tools }: Pick<ChatInputData, "mode" | "tools">,
  { productType }: ProductContext
): string[] {
  const switchedOn = Object.keys(tools).filter((tool) => tools[tool])
  return applyModeToFeatures(switchedOn, { mode, productType })
}

export function applyModeToFeatures(
  features: readonly string[],
  { mode, productType }: ProductContext & { readonly mode: AnswerMode }
): string[] {
  // Both are taken out first, so that neither carries over from the given features into the steps
  // below.
  const others = features.filter(
    (feature) => feature !== agenticFastFeature && feature !== agenticHarnessFeature
  )
  if (productType === PRODUCT_TYPES.CHAT) {
    return applyAnswerModeToChatFeatures({ features: others, mode })
  }
  // Outside chat, deep research and reasoning are dropped too. In fast mode, a list of "x" and
  // deep research becomes "x" and the fast feature before it is normalized.
  const plain = others.filter(
    (feature) => feature !== deepResearchFeature && !isReasoningFeature(feature)
  )
  return normalizeWorkModeFeatures(mode === "fast" ? [...plain, agenticFastFeature] : plain)
}

/** Chosen beside the message or named in it, each once. */
export const getAllConnectors = ({
  connectors,
  message
}: Pick<ChatInputData, "connectors" | "message">): string[] =>
  collectIds(connectors, message, CHIP_KINDS.connection)

export const getAllLibraries = ({
  libraries,
  message
}: Pick<ChatInputData, "libraries" | "message">): string[] =>
  collectIds(libraries, message, CHIP_KINDS.library)

function collectIds(
  chosen: readonly { readonly id: string }[],
  message: EditorContent,
  kind: string
): string[] {
  const named = message.flatMap((run) =>
    run.type === "slash" && run.content.subType === kind ? [run.content.selectedValue] : []
  )
  // Trimming comes before the set, so that "b" and " b " count as one id. Blank ids are dropped
  // and chosen ones come first: chosen "a", "b" and named " b ", "c" give "a", "b", "c".
  const ids = [...chosen.map(({ id }) => id), ...named].map((id) => id.trim())
  return [...new Set(ids.filter(Boolean))]
}
