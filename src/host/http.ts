import { behind, learnTime } from '@/utils/backendTime'
import { withoutNulls } from '@/utils/records'
import { signed } from '@/utils/signed'

export interface HttpAnswer {
  status: number
  body: unknown
  /** The transport's own word for how the exchange went. */
  errMsg: string
}

interface HttpCall {
  url: string
  method?: 'GET' | 'POST'
  data?: object
  contentType?: string
}

/** Settings are written back as they were read: a null left out would be one of them lost. */
const keepsNulls = (url: string) => url.endsWith('/enterprise_config/batch_get_by_module')

/** Settles with whatever the server answers, without its nulls; rejects with the transport's error only when there is no answer. */
export function send(call: HttpCall): Promise<HttpAnswer> {
  const { url, method = 'POST', data, contentType = 'application/json' } = call
  const assumed = behind
  const start = Date.now()
  return new Promise<HttpAnswer>((resolve, reject) => {
    uni.request({
      url,
      method,
      data,
      header: { 'content-type': contentType },
      success: ({ statusCode, data: body, errMsg, header }: UniApp.RequestSuccessCallbackResult & { errMsg?: string }) => {
        // One that was held up, as while the phone slept, tells an old time.
        if (Date.now() - start < 60_000)
          learnTime(header?.date ?? header?.Date)
        // It was signed by the phone's wrong clock. What is refused has not been done.
        if (behind !== assumed && (body as { success?: boolean })?.success === false && data && 'sign' in data)
          return resolve(send({ ...call, data: signed(data, {}) }))
        resolve({ status: statusCode, body: keepsNulls(url) ? body : withoutNulls(body), errMsg: errMsg ?? 'request:ok' })
      },
      fail: reject,
    })
  })
}
