import { useState, type ReactNode } from "react"
import type { HeldApprovalPrompt } from "#shared/desktop/computer-access/ApprovalPrompt.ts"
import type { GallerySection } from "../../base/design-system/gallery/GallerySection.ts"
import { SivoKeybindingProvider } from "../../base/keybindings/index.ts"
import { ChatInputProvider } from "../composer/index.ts"
import { ApprovalPromptCard, type ApprovalPromptCardProps } from "./card/ApprovalPromptCard.tsx"
import { aChange, aLine, aRead, inFolder } from "./examples/prompts.ts"

/** As wide as in a chat. */
const Page = ({ children }: { readonly children: ReactNode }) => (
  <SivoKeybindingProvider>
    <ChatInputProvider>
      <div className="mx-auto max-w-[calc(var(--measure)+2*var(--hang))]">{children}</div>
    </ChatInputProvider>
  </SivoKeybindingProvider>
)

function Prompt({
  prompt,
  ...props
}: { readonly prompt: HeldApprovalPrompt } & Partial<ApprovalPromptCardProps>) {
  const [words, setWords] = useState("")
  return (
    <Page>
      <ApprovalPromptCard
        prompt={prompt}
        position={1}
        count={1}
        words={words}
        onWordsChange={setWords}
        chosen={null}
        trouble={null}
        onAnswer={() => {}}
        {...props}
      />
    </Page>
  )
}

const years = ["2022", "2023", "2024", "2025", "2026"]

const sorted = aChange(
  {
    changes: [
      aLine({ action: "create", noun: "folder", count: 5, name: null }),
      aLine({
        action: "move",
        count: 988,
        name: null,
        place: inFolder("~/Downloads", 5),
        from: inFolder("~/Downloads")
      }),
      aLine({ action: "trash", noun: "folder", name: "Old installers", innerFileCount: 12 })
    ],
    folders: years.map((year) => ({
      displayPath: `~/Downloads/${year}`,
      kind: "folder",
      names: [`invoice-${year}-01.pdf`, `invoice-${year}-02.pdf`, "photo of the harbour.jpg"],
      otherCount: 194,
      noun: "file"
    })),
    otherFolderCount: 1
  },
  {
    optionIds: ["allow_once", "allow_for_chat", "allow_for_project", "reject"],
    chatFolders: ["~/Downloads", "~/Documents/Dairy/Accounts", "~/Desktop"]
  }
)

const endless = "Kühlraumüberwachungsprotokolle_ohne_Leerzeichen".repeat(2)

const long = aChange(
  {
    changes: [
      aLine({
        action: "rename",
        name: `${endless}.xlsx`,
        newName: "تقرير الميناء 2026.xlsx",
        place: inFolder(`~/${endless}/…/${endless}`)
      })
    ]
  },
  { optionIds: ["allow_once", "allow_for_chat", "reject"], chatFolders: [`~/${endless}`] }
)

const keys = aChange({
  changes: [
    aLine({ action: "edit", count: 4, name: null, place: inFolder("~/Projects/shop") }),
    aLine({ action: "delete", name: "id_ed25519", place: { ...inFolder("~"), kind: "home" } })
  ],
  outsideFolderCount: 2,
  protectedFiles: { displayPaths: ["~/Projects/shop/.env", "~/.ssh/id_ed25519"], otherCount: 3 }
})

const films = aChange({
  changes: [aLine({ noun: "folder", name: "Old films", innerFileCount: 41 })],
  keptBytes: 42_000_000_000
})

export default {
  title: "Leave to touch files",
  examples: {
    "One file": () => <Prompt prompt={aChange()} />,
    "A thousand files": () => <Prompt prompt={sorted} position={2} count={3} />,
    "A thousand files, in a low window": {
      Example: () => <Prompt prompt={sorted} />,
      frameHeight: 300
    },
    "Much room that isn't free at once": () => <Prompt prompt={films} />,
    "Protected files, and others outside": () => <Prompt prompt={keys} />,
    "Reads a protected file": () => <Prompt prompt={aRead()} />,
    "Reads several": () => (
      <Prompt
        prompt={aRead({ otherPaths: ["~/.netrc", "~/Library/Keychains/login.keychain-db"] })}
      />
    ),
    "Long names, and another script": () => <Prompt prompt={long} />,
    "On its way": () => <Prompt prompt={aChange()} chosen="allow_once" />,
    "Did not get through": () => <Prompt prompt={aChange()} trouble="lost" />
  }
} satisfies GallerySection
