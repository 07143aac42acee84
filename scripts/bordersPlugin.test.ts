import { expect, it } from "vitest"
import { borderProblem } from "./bordersPlugin.ts"

it.each([
  { file: "pages/chat/ChatPage.tsx", source: "../design-system/index.ts", allowed: true },
  { file: "pages/chat/ChatPage.tsx", source: "../design-system/Button.tsx", allowed: false },
  { file: "pages/chat/Chat.test.tsx", source: "../design-system/gallery/mount.tsx", allowed: true },
  { file: "pages/chat/Chat.tsx", source: "../design-system/gallery/mount.tsx", allowed: false },
  { file: "pages/chat/attachments/Chip.tsx", source: "../draft/useDraft.ts", allowed: true },
  { file: "pages/chat/ChatPage.tsx", source: "#engines/markdown/index.ts", allowed: true },
  { file: "pages/chat/ChatPage.tsx", source: "#engines/markdown/scanBlock.ts", allowed: false },
  { file: "engines/presentation/read.ts", source: "../metafile/index.ts", allowed: true },
  { file: "engines/markdown/parse.ts", source: "../metafile/index.ts", allowed: false },
  { file: "main/start.ts", source: "./shell/index.ts", allowed: true },
  { file: "main/start.ts", source: "effect/rpc", allowed: true }
])("$file importing $source: $allowed", ({ file, source, allowed }) => {
  expect(borderProblem(file, source) === null).toBe(allowed)
})
