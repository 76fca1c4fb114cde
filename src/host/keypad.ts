interface Keypad { type: string, inputmode?: string }

let phone: Keypad = { type: 'tel' }
let amount: Keypad = { type: 'text', inputmode: 'decimal' }
// #ifdef MP-WEIXIN
phone = amount = { type: 'digit' }
// #endif

/**
 * Attributes of `<input>` for the `type` of a `TextField`. None of them is `type="number"`, because browsers, and WeChat
 * on Android, would then reject "021-5566" and lose the point of ".5".
 */
export const keypads: Record<string, Keypad> = { phone, number: phone, amount, search: { type: 'text' } }
