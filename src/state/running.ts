import { shallowReactive } from 'vue'
import { getContext } from './pageStack'

interface Step {
  run: unknown
  page: unknown
  /** What is said meanwhile over the page, which is masked: "" if it says so itself. Without a text people go on with the page. */
  text?: string
  /** Whoever goes back from what only loads has left. What is sent holds them: all that they typed would be gone if it failed. */
  isSent: boolean
  /** Something new goes out: without an answer nobody knows whether it is stored. */
  isNew?: boolean
}

/** What somebody has tapped and waits for. */
export const running = shallowReactive<Step[]>([])

/** The last step to begin says it: what is only asked for in the course of another one sends nothing. */
export const isSending = (page: unknown) => Boolean(running.filter(step => step.page === page).pop()?.isSent)

/** Whether somebody has tapped for what the page asks now. */
export const isAwaited = (page: unknown) => running.some(step => step.page === page)

export const isAdding = (page: unknown) => running.some(step => step.page === page && step.isNew)

/** Counts the step among these until `run` has ended, one way or the other. */
export async function during<T>(step: Step, run: () => Promise<T>) {
  running.push(step)
  try {
    return await run()
  }
  finally {
    running.splice(running.indexOf(step), 1)
  }
}

/** For what somebody has tapped for and goes on typing meanwhile, as at the sign-in. */
export const tappedFor = <T>(ask: () => Promise<T>) => during({ run: ask, page: getContext(), isSent: false }, ask)

/** For what goes out by now: whoever has left its form meanwhile waits for it on the page that they see. */
export const sentNow = <T>(send: () => Promise<T>) => during({ run: send, page: getContext(), text: '提交中...', isSent: true }, send)
