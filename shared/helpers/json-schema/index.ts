export { compileJsonSchema, InvalidJsonSchema, type JsonSchemaCheck } from "./compileJsonSchema.ts"
export { isRecord, type JsonSchema } from "./JsonSchema.ts"
export type { SchemaAnswer, SchemaQuestion } from "./schemaWorker.ts"
export type { SchemaIssue } from "./SchemaIssue.ts"
export {
  validateJsonSchemaPayload,
  type JsonSchemaPayloadResult
} from "./validateJsonSchemaPayload.ts"
