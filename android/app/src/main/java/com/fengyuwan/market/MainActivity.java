package com.fengyuwan.market;

import android.graphics.Color;
import android.graphics.drawable.ColorDrawable;
import android.view.View;
import android.webkit.WebSettings;
import androidx.activity.EdgeToEdge;
import androidx.activity.SystemBarStyle;
import com.getcapacitor.BridgeActivity;

public class MainActivity extends BridgeActivity {

    @Override
    protected void load() {
        // Before Android 15, pages don't reach under the system's bars by themselves.
        EdgeToEdge.enable(
            this,
            SystemBarStyle.dark(Color.TRANSPARENT),
            SystemBarStyle.light(Color.TRANSPARENT, Color.TRANSPARENT)
        );
        super.load();
        whitenFoot();
        // Lengths follow the screen's width: texts that the phone enlarges by itself would be cut. The app does it, as far
        // as there is room, and learns the user's choice from the usual size.
        WebSettings settings = getBridge().getWebView().getSettings();
        settings.setTextZoom(100);
        settings.setDefaultFontSize(Math.round(16 * getResources().getConfiguration().fontScale));
    }

    /**
     * Before version 140, the WebView ends above the system's buttons too. The window's green, which is meant for the status
     * bar, would show there, below the white foot of the pages. A background with two colours is none that Capacitor knows.
     */
    private void whitenFoot() {
        View window = getWindow().getDecorView();
        ColorDrawable foot = new ColorDrawable(Color.WHITE);
        window.getOverlay().add(foot);
        window.addOnLayoutChangeListener((view, left, top, right, bottom, oldLeft, oldTop, oldRight, oldBottom) ->
            foot.setBounds(0, view.getHeight() - view.getPaddingBottom(), view.getWidth(), view.getHeight())
        );
    }
}
