package com.fengyuwan.market.wxapi;

import android.content.Intent;
import android.net.Uri;
import com.fengyuwan.market.MainActivity;
import com.fengyuwan.market.R;
import ee.forgr.plugin.capacitor_wechat.WechatResponseActivity;

/** Receives the answers from WeChat, which requires this class name and package. */
public class WXEntryActivity extends WechatResponseActivity {

    /**
     * Returns to the app through a link, as banks do. The phone may have closed the app meanwhile: without the link, it
     * would start without knowing about a payment.
     */
    @Override
    public void finish() {
        Uri link = Uri.parse(getString(R.string.custom_url_scheme) + "://");
        startActivity(new Intent(Intent.ACTION_VIEW, link, this, MainActivity.class));
        super.finish();
    }
}
