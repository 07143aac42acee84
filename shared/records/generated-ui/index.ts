export { llmUIComponentSchema, type LlmUIComponent } from "./llmUIComponentSchema.ts"
