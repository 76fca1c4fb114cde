/** One-shot marks by which a page tells the list below it what happened to a record. */
function oneShot<T>(empty: T) {
  let value = empty
  return {
    mark: (next: T) => { value = next },
    check() {
      const marked = value
      value = empty
      return marked
    },
  }
}

const deleted = oneShot<number | string>(0)
const edited = oneShot(false)
const product = oneShot<number | string>(0)

export const IsDeleteBack = (id: number | string = 0) => deleted.mark(id)
/** The id of the record deleted since the last call, 0 for none. */
export const checkDeleteBack = deleted.check
export const IsEditBack = () => edited.mark(true)
export const checkEditBack = edited.check
export const isProductByAddOrderBack = (id: number | string = 0) => product.mark(id)
export const checkProductByAddOrderBack = product.check
