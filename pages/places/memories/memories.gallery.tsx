import { useState } from "react"
import type { GallerySection } from "../../base/design-system/gallery/GallerySection.ts"
import { SivoKeybindingProvider } from "../../base/keybindings/index.ts"
import { ExampleAccount } from "../../service/account/examples/ExampleAccount.tsx"
import { aMemory, answerMemories } from "./examples/answerMemories.ts"
import { MemoriesPage } from "./MemoriesPage.tsx"

const on = (day: string) => new Date(`${day}T10:00`)

const memories = [
  aMemory(),
  aMemory({ id: "market", content: "Sells at the harbour market on Saturdays" }),
  aMemory({
    id: "short",
    content: "Prefers short answers",
    category: "style",
    createdAt: on("2026-11-20")
  }),
  aMemory({
    id: "long",
    content: `Has a dog called ${"Donaudampfschifffahrt".repeat(6)}`,
    category: "familyandanimals",
    createdAt: on("2026-12-01")
  })
]

const page = (service: Parameters<typeof answerMemories>[0]) => ({
  Example: function Example() {
    useState(() => answerMemories(service))
    return (
      <ExampleAccount>
        <SivoKeybindingProvider>
          <div className="h-dvh">
            <MemoriesPage />
          </div>
        </SivoKeybindingProvider>
      </ExampleAccount>
    )
  },
  frameHeight: 620
})

export default {
  title: "Memories",
  examples: {
    "What is remembered": page({ memories }),
    "Switched off, and full": page({ memories, isOn: false, storageUsed: 1.3 }),
    "Nothing yet": page({ memories: [], storageUsed: 0 })
  }
} satisfies GallerySection
