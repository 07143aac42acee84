import { useEffect, useRef, type MouseEvent } from "react"
import { SivoButton } from "../../../base/design-system/index.ts"
import type {
  AppButtonLinkProps,
  AppLinkProps,
  AppNavigationActions
} from "../AppNavigationProvider.tsx"

type Movement = Pick<AppNavigationActions, "push" | "prefetch">

/** A pointer that only passes over a list of links asks for none of them. */
const intentDelayMs = 65

/** Links that move the app in place, and load a page as soon as somebody seems to want it. */
export function createAppLinks(
  movement: Movement
): Pick<AppNavigationActions, "Link" | "ButtonLink"> {
  return {
    Link: (props) => <a {...useLinkHandlers(movement, props)} />,
    ButtonLink: (props) => <SivoButton {...useLinkHandlers(movement, props)} />
  }
}

function useLinkHandlers<Props extends AppLinkProps | AppButtonLinkProps>(
  { push, prefetch }: Movement,
  props: Props
): Props {
  const { href, target, download } = props
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined)
  const forget = () => clearTimeout(timer.current)
  useEffect(() => () => clearTimeout(timer.current), [])
  const isOwn = isOwnAddress(href) && (!target || target === "_self") && download === undefined
  if (!isOwn) return props
  return {
    ...props,
    onPointerEnter(event: never) {
      props.onPointerEnter?.(event)
      forget()
      timer.current = setTimeout(() => prefetch(href), intentDelayMs)
    },
    onPointerLeave(event: never) {
      props.onPointerLeave?.(event)
      forget()
    },
    onClick(event: MouseEvent<never>) {
      props.onClick?.(event)
      if (event.defaultPrevented || !isPlainClick(event)) return
      event.preventDefault()
      push(href)
    }
  }
}

const isOwnAddress = (href: string): boolean =>
  URL.parse(href, location.href)?.origin === location.origin

/** Any other click asks the browser for a new window or a download. */
const isPlainClick = ({ button, metaKey, ctrlKey, shiftKey, altKey }: MouseEvent): boolean =>
  button === 0 && !metaKey && !ctrlKey && !shiftKey && !altKey
