/*
 * Draws the sign of a source, alone or in an overlapping stack. Knowledge sources branch off
 * first; the others go to `Favicon`, which tries a picture of the site and falls back to an icon
 * from `ownIcons` or a globe. Both ways end in the same kind of small box, so rows line up.
 */
import { useState } from "react"
import {
  AFP_SOURCE_NAME,
  AP_SOURCE_NAME,
  DOCUMENT_LIBRARY_SOURCE_NAME,
  KNOWLEDGE_SOURCE_NAME,
  MEMORIES_SOURCE_NAME,
  type MessageReference
} from "#shared/records/chat/index.ts"
import {
  cn,
  IconBook,
  IconBookBookmark,
  type IconComponent,
  IconGlobe,
  IconNewspaper,
  IconNotebookBookmark
} from "../../../base/design-system/index.ts"
import { useWebPictureUrl } from "../web-pictures/useWebPictureUrl.ts"
import { mapSourceToHostname, readText } from "./referenceLinks.ts"
import { readKnowledgeLink } from "./useKnowledgeSourcePresentation.ts"

/**
 * Keyed by source name, not by address: `mapSourceToHostname` gives back the name itself for
 * sources such as "AFP" and "memories", so `Favicon` can look up either kind of value here.
 */
const ownIcons: Readonly<Record<string, IconComponent>> = {
  [AFP_SOURCE_NAME]: IconNewspaper,
  [AP_SOURCE_NAME]: IconNewspaper,
  [MEMORIES_SOURCE_NAME]: IconNotebookBookmark,
  [DOCUMENT_LIBRARY_SOURCE_NAME]: IconBook,
  [KNOWLEDGE_SOURCE_NAME]: IconBookBookmark
}

/** The sign of where a source is from, in a box of 1 rem. */
export function SourceIcon({ reference }: { readonly reference: MessageReference }) {
  const { source, favicon, metadata } = reference
  if (source === KNOWLEDGE_SOURCE_NAME) {
    return <KnowledgeSourceIcon reference={reference} className="size-4 shrink-0" />
  }
  // The icon in the metadata wins over the `favicon` of the reference itself.
  return (
    <span className="flex size-4 shrink-0 items-center justify-center">
      <Favicon
        hostname={mapSourceToHostname(reference)}
        iconUrl={readText(metadata, "favicon") ?? favicon}
        size={18}
      />
    </span>
  )
}

interface KnowledgeSourceIconProps {
  readonly reference: MessageReference
  readonly className?: string
}

export function KnowledgeSourceIcon({ reference, className }: KnowledgeSourceIconProps) {
  // Without a link to a document no `iconUrl` is passed, and the name of the source picks the icon
  // from `ownIcons`.
  if (!readKnowledgeLink(reference)) return <Favicon hostname={KNOWLEDGE_SOURCE_NAME} size={20} />
  return (
    <span aria-hidden className={className}>
      <IconBookBookmark size={16} />
    </span>
  )
}

interface FaviconProps {
  readonly hostname: string | null
  readonly iconUrl?: string | undefined
  /** In pixels. */
  readonly size: number
}

/** The icon of a site, or one for its kind. */
export function Favicon({ hostname, iconUrl, size }: FaviconProps) {
  const url = useWebPictureUrl(iconUrl ?? null, size)
  // Holds the address that failed, not a flag, so a different address gets its own try after an
  // error.
  const [brokenUrl, setBrokenUrl] = useState<string>()
  if (url !== null && url !== brokenUrl) {
    return (
      <img
        src={url}
        alt=""
        width={size}
        height={size}
        onError={() => setBrokenUrl(url)}
        className="rounded-xs bg-default"
      />
    )
  }
  // "AFP" gives the newspaper, "dairy.example" the globe, and so does a null hostname.
  const Icon = (hostname !== null && ownIcons[hostname]) || IconGlobe
  return <Icon size={16} aria-hidden />
}

/** The signs of several sources, each a little over the one before. */
export function SourceIconStack({ sources }: { readonly sources: readonly MessageReference[] }) {
  return (
    <span aria-hidden className="flex">
      {sources.map((reference, index) => (
        <SourceIconStackItem key={reference.id} reference={reference} position={index} />
      ))}
    </span>
  )
}

interface SourceIconStackItemProps {
  readonly reference: MessageReference
  readonly position: number
}

function SourceIconStackItem({ reference, position }: SourceIconStackItemProps) {
  // Each sign but the first moves back over its neighbour; the background keeps the covered one
  // from showing through.
  return (
    <span className={cn("size-4 rounded-full bg-default", position > 0 && "-ms-1")}>
      <SourceIcon reference={reference} />
    </span>
  )
}
