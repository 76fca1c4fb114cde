import { withoutNulls } from '@/utils/records'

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
export function send({ url, method = 'POST', data, contentType = 'application/json' }: HttpCall) {
  return new Promise<HttpAnswer>((resolve, reject) => {
    uni.request({
      url,
      method,
      data,
      header: { 'content-type': contentType },
      success: ({ statusCode, data: body, errMsg }: UniApp.RequestSuccessCallbackResult & { errMsg?: string }) =>
        resolve({ status: statusCode, body: keepsNulls(url) ? body : withoutNulls(body), errMsg: errMsg ?? 'request:ok' }),
      fail: reject,
    })
  })
}
