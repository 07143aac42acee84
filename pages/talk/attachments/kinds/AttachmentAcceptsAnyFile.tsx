import { createContext, useContext, type ReactNode } from "react"

const AttachmentAcceptsAnyFileContext = createContext(false)

export interface AttachmentAcceptsAnyFileProviderProps {
  readonly value: boolean
  readonly children: ReactNode
}

/** Tells the composer below whether whoever answers there takes files of any kind. */
export function AttachmentAcceptsAnyFileProvider(props: AttachmentAcceptsAnyFileProviderProps) {
  return (
    <AttachmentAcceptsAnyFileContext value={props.value}>
      {props.children}
    </AttachmentAcceptsAnyFileContext>
  )
}

export const useAttachmentAcceptsAnyFile = (): boolean =>
  useContext(AttachmentAcceptsAnyFileContext)
