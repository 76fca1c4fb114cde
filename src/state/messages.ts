import { dialog } from './dialog'

/** A line of text over whatever page is on top. It shows when the promise resolves and `then` runs, so the page may leave at once. */
export const showFormError = (text?: string, then?: () => void) => plainToast(text, 'none', then)

export const showSuccess = (text: string, then?: () => void) => plainToast(text, 'success', then)

function plainToast(text = '', icon: 'none' | 'success', then?: () => void) {
  return new Promise<void>((resolve) => {
    uni.showToast({
      title: String(text),
      icon,
      duration: 2500,
      complete() {
        then?.()
        resolve()
      },
    })
  })
}

let errorShowMsg = ''

/** A message that must be acknowledged; `then` runs when it is. */
export function showError(text = '', then?: () => void) {
  if (errorShowMsg === text && text)
    return
  errorShowMsg = text
  dialog({ title: '友情提示', content: text })
    .then(then, reason => console.log(reason.message))
    .finally(() => {
      if (errorShowMsg === text)
        errorShowMsg = ''
    })
}
