package com.fengyuwan.market.wxapi;

import android.content.Intent;
import android.net.Uri;
import com.fengyuwan.market.MainActivity;
import com.fengyuwan.market.R;
import ee.forgr.plugin.capacitor_wechat.WechatResponseActivity;

/** WeChat answers to the class of this name, in this package. */
public class WXEntryActivity extends WechatResponseActivity {

    /**
     * Once it has the answer, it leads back to the app by a link, as banks do: the phone may have closed the app meanwhile,
     * which would else know nothing of a payment.
     */
    @Override
    public void finish() {
        Uri link = Uri.parse(getString(R.string.custom_url_scheme) + "://");
        startActivity(new Intent(Intent.ACTION_VIEW, link, this, MainActivity.class));
        super.finish();
    }
}
