import { useRef, useState, type RefObject } from "react"

export interface SubmissionState<Shown, Result> {
  readonly isSubmitting: boolean
  /** What was on the screen when the answer was given: show it until the answer has arrived. */
  readonly frozen: Shown | null
  /** The view keeps the latest there. */
  readonly latestRef: RefObject<Shown | null>
  readonly onRespond: (response: { readonly result: Result }) => Promise<unknown>
}

/** For an answer to a question of the agent: nothing changes under it while it is on its way. */
export function useSubmissionState<Shown, Result>(
  onAnswer: (result: Result) => Promise<unknown>
): SubmissionState<Shown, Result> {
  const latestRef = useRef<Shown | null>(null)
  const [submission, setSubmission] = useState<{ readonly frozen: Shown | null } | null>(null)
  return {
    isSubmitting: submission !== null,
    frozen: submission?.frozen ?? null,
    latestRef,
    onRespond({ result }) {
      setSubmission({ frozen: latestRef.current })
      const answer = onAnswer(result)
      const end = () => setSubmission(null)
      answer.then(end, end)
      return answer
    }
  }
}
