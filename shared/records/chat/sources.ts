// What the service calls its own kinds of sources. The `source` of any other one names its provider.

export const AFP_SOURCE_NAME = "AFP"
export const AP_SOURCE_NAME = "AP"
export const MEMORIES_SOURCE_NAME = "memories"
export const DOCUMENT_LIBRARY_SOURCE_NAME = "document_library"
export const KNOWLEDGE_SOURCE_NAME = "knowledge"

// By addresses that begin so, an answer's text places what stands beside it.

export const GENERATED_IMAGE_SPECIAL_URI = { prefix: "generated-image://" } as const
export const AFP_SPECIAL_URI = { prefix: "afp://" } as const
export const KNOWLEDGE_BASE_SPECIAL_URI = { prefix: "knowledge://" } as const
export const DOCLIB_SPECIAL_URI = { prefix: "doclib://" } as const
