const drawIcon = (path: string) =>
  function FindBarIcon({ className }: { readonly className?: string | undefined }) {
    return (
      <svg
        aria-hidden
        width="16"
        height="16"
        viewBox="0 0 16 16"
        className={className}
        fill="none"
        stroke="currentColor"
        strokeWidth="1.5"
        strokeLinecap="round"
        strokeLinejoin="round"
      >
        <path d={path} />
      </svg>
    )
  }

export const IconPrevious = drawIcon("M4 10l4-4 4 4")
export const IconNext = drawIcon("M4 6l4 4 4-4")
export const IconClose = drawIcon("M4 4l8 8M12 4l-8 8")
