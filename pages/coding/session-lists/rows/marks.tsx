/*
 * Draws two small marks, three dots for typing and one for unread. Both are hidden from screen
 * readers by default, so the meaning has to be told elsewhere.
 */
import type { ComponentProps } from "react"
import { cn } from "../../../base/design-system/index.ts"
import "./typingIndicator.css"

/** From the left, each with its part in the wave. */
const TYPING_DOTS = [
  { cx: 24, className: "typing-dot-first" },
  { cx: 72, className: "typing-dot-second" },
  { cx: 120, className: "typing-dot-third" }
] as const

/**
 * Shared by both circles of a dot, so the darker one lies exactly over the lighter.
 */
const dot = { cy: 51, r: 9 }

/** Somebody writes. It only decorates. */
export const TypingIndicator = () => (
  <span aria-hidden className="grid size-5 shrink-0 place-items-center">
    <svg viewBox="0 0 144 105" className="w-full">
      {TYPING_DOTS.map(({ cx, className }) => (
        <g key={cx}>
          <circle {...dot} cx={cx} fill="#b0b9c0" />
          <circle {...dot} cx={cx} fill="#59646d" className={cn("typing-dot", className)} />
        </g>
      ))}
    </svg>
  </span>
)

/**
 * Callers may override `aria-hidden`, but their `className` is merged with the dot's own.
 */
export const UnreadIndicator = ({ className, ...spanProps }: ComponentProps<"span">) => (
  <span
    aria-hidden
    {...spanProps}
    className={cn("block size-2 shrink-0 rounded-full bg-(--brand-500)", className)}
  />
)
